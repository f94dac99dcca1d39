import type { PermissionHealth } from '@/notifications/types';

/**
 * Only the first report after an update tells what the update has reset, and opening the screen brings the next one.
 * What was reset stays marked here until it is granted again.
 */
export function keepReset(previous: PermissionHealth | null, report: PermissionHealth): PermissionHealth {
  const reset = new Set(previous?.issues.filter((issue) => issue.resetAfterUpdate).map(({ key }) => key));
  if (!report.issues.some(({ key }) => reset.has(key))) return report;
  return {
    ...report,
    resetAfterUpdate: true,
    issues: report.issues.map((issue) =>
      reset.has(issue.key) ? { ...issue, resetAfterUpdate: true } : issue,
    ),
  };
}
