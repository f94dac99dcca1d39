import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { nowTimeHHmm } from '@/core/dates';
import type { OverTheAirUpdate, PackageUpdate, ParsedReleaseNotes } from '@/domain/records/release';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { getOtaDiagnostics } from '@/updates/overTheAir';
import type { OtaCheckResult } from '@/updates/types';

interface Findings {
  otaResult: OtaCheckResult | null;
  /** An update was downloaded over the air since the app started. */
  isOtaDownloaded: boolean;
  packageOffer: PackageUpdate | null;
  error: 'checkFailed' | 'networkFailed' | null;
  /** This build has nobody to ask for updates. */
  isUnchecked: boolean;
  /** When a check last came to its end, as "HH:mm". */
  checkedAt: string | null;
}

const store = useKalvioStore.getState;

/** Looks for updates when the screen opens and whenever `ts` changes, as it does with each tapped notification. */
export function useUpdateCheck(ts: string) {
  const [findings, setFindings] = useState(whatIsKnown);
  const [isChecking, setIsChecking] = useState(false);
  const isRunning = useRef(false);
  const storedUpdate = useKalvioStore((state) => state.availableUpdate);

  const check = () => {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsChecking(true);
    setFindings((known) => ({ ...known, error: null }));
    void lookForUpdates().then((found) => {
      isRunning.current = false;
      setIsChecking(false);
      setFindings((known) => ({ ...known, ...found }));
    });
  };
  const open = useEffectEvent(() => {
    inBackground(() => notificationAdapter.dismissUpdateNotifications());
    check();
  });
  useEffect(() => open(), [ts]);

  const { otaResult, isOtaDownloaded, packageOffer, error, isUnchecked, checkedAt } = findings;
  const otaOffer = storedUpdate?.kind === 'ota-ready' ? storedUpdate : null;
  return {
    check,
    isChecking,
    error,
    isUnchecked,
    checkedAt,
    packageOffer,
    isOtaReady: otaResult?.status === 'available' || otaOffer !== null || isOtaDownloaded,
    otaNotes: otaResult?.releaseNotes ?? (otaOffer ? notesOf(otaOffer) : undefined),
  };
}

function whatIsKnown(): Findings {
  const { availableUpdate } = store();
  const isOtaDownloaded = getOtaDiagnostics().swWaiting;
  return {
    otaResult:
      availableUpdate?.kind === 'ota-ready'
        ? { status: 'available', releaseNotes: notesOf(availableUpdate) }
        : null,
    isOtaDownloaded,
    packageOffer: availableUpdate?.kind === 'apk-required' ? availableUpdate : null,
    error: null,
    isUnchecked: false,
    checkedAt: null,
  };
}

/** Never fails. What a failed check did not find out stays as it was. */
async function lookForUpdates(): Promise<Partial<Findings>> {
  try {
    const { availableUpdate, otaResult, unknownBecause } = await store().checkAppUpdates();
    if (unknownBecause === 'requestFailed') return { error: 'networkFailed' };
    const found = { isOtaDownloaded: getOtaDiagnostics().swWaiting, checkedAt: nowTimeHHmm() };
    if (availableUpdate?.kind === 'apk-required') {
      return { ...found, packageOffer: availableUpdate, otaResult: null };
    }
    const error = otaResult.status === 'error' ? 'checkFailed' : null;
    return { ...found, packageOffer: null, otaResult, error, isUnchecked: unknownBecause === 'nobodyToAsk' };
  } catch {
    return { error: 'networkFailed' };
  }
}

function notesOf({ releaseTitle, notes, changelog }: OverTheAirUpdate): ParsedReleaseNotes | undefined {
  if (!releaseTitle && !notes && changelog.length === 0) return undefined;
  return { title: releaseTitle, items: changelog, rawNotes: notes };
}
