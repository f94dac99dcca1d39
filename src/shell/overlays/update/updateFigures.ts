import { formatDecimalLocalized } from '@/core/numbers';

const BYTES_PER_MEGABYTE = 1024 * 1024;

export function percentOf(progress: number): number {
  return Math.round(Math.min(1, Math.max(0, progress)) * 100);
}

export function megabytes(bytes: number, language: string): string {
  return formatDecimalLocalized(bytes > 0 ? bytes / BYTES_PER_MEGABYTE : 0, 1, language);
}
