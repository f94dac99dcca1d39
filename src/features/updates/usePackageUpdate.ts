import { useState } from 'react';
import { tCore } from '@/core/texts';
import type { PackageUpdate } from '@/domain/records/release';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import {
  doesApkUpdateRequireReinstall,
  prepareReinstallUpdate,
  type ReinstallDecision,
} from '@/updates/reinstallGuard';
import { attemptSync, getInspectInput } from './unsyncedData';

/** Leads to the download of a package, past the notice that a reinstall needs. */
export function usePackageUpdate(offer: PackageUpdate | null) {
  const [decision, setDecision] = useState<ReinstallDecision | null>(null);
  const [isGuardRunning, setIsGuardRunning] = useState(false);
  const [isConfirmingLoss, setIsConfirmingLoss] = useState(false);

  const startDownload = () => {
    if (!offer) return;
    setDecision(null);
    setIsConfirmingLoss(false);
    downloadPackage(offer);
  };
  const runGuard = () => {
    setIsGuardRunning(true);
    setIsConfirmingLoss(false);
    inBackground(() =>
      prepareReinstallUpdate({ getInspectInput, attemptSync, autoTrySync: true })
        .then(setDecision)
        .finally(() => setIsGuardRunning(false)),
    );
  };
  const handleStartApkUpdate = () => {
    if (!offer) return;
    const needsReinstall = doesApkUpdateRequireReinstall({
      requiresReinstallFlag: offer.requiresReinstall,
      targetSignerSha256: offer.signerSha256,
    });
    if (needsReinstall) runGuard();
    else startDownload();
  };

  return {
    decision,
    isGuardRunning,
    isConfirmingLoss,
    setIsConfirmingLoss,
    handleStartApkUpdate,
    startDownload,
    runGuard,
    postpone: () => setDecision(null),
  };
}

export type PackageUpdateSteps = ReturnType<typeof usePackageUpdate>;

function downloadPackage(offer: PackageUpdate): void {
  const { startInAppApkDownload, showToast } = useKalvioStore.getState();
  startInAppApkDownload(offer).catch(() =>
    showToast(tCore('updates.downloadStartErrorToast', { ns: 'profile' })),
  );
}
