import { getLocaleMeta } from '@/core/languages';
import { getActiveLocale, tCore } from '@/core/texts';
import type { FamilyMember } from '../records/member';
import type { SafetyCourseNode } from './courseNode';
import { type ClinicalAlertSeverity, SEVERITY_RANK, type THERAPEUTIC_CLASS_RULES } from './rules';

export type ClinicalAlertKind = 'ALLERGY_MATCH' | 'DUPLICATE_INN' | 'THERAPEUTIC_DUPLICATE' | 'INTERACTION';
export type TherapeuticClass = (typeof THERAPEUTIC_CLASS_RULES)[number]['drugClass'];

/**
 * One finding. Its texts are produced at each read, so that a list that a screen keeps follows a change of
 * language; a language that was given for the evaluation holds for good.
 */
export interface ClinicalAlert {
  /** Two findings with one id are the same finding. */
  id: string;
  kind: ClinicalAlertKind;
  severity: ClinicalAlertSeverity;
  memberId: string;
  memberName: string;
  involvedCourseIds: string[];
  involvedCourseNames: string[];
  /** Of the courses that have one. */
  involvedCabinetIds: string[];
  readonly titleRu: string;
  readonly messageRu: string;
  readonly adviceRu: string;
  readonly substanceLabelsRu: string[];
}

export interface AlertTexts {
  title: () => string;
  message: () => string;
  advice: () => string;
  substanceLabels: () => string[];
}

export function makeLiveSafetyAlert(
  finding: Pick<ClinicalAlert, 'id' | 'kind' | 'severity'>,
  member: FamilyMember,
  nodes: readonly SafetyCourseNode[],
  texts: AlertTexts,
): ClinicalAlert {
  return {
    ...finding,
    memberId: member.id,
    memberName: member.name,
    involvedCourseIds: nodes.map((node) => node.id),
    involvedCourseNames: nodes.map((node) => node.name),
    involvedCabinetIds: nodes.flatMap((node) => node.cabinetMedicineId || []),
    get titleRu() {
      return texts.title();
    },
    get messageRu() {
      return texts.message();
    },
    get adviceRu() {
      return texts.advice();
    },
    get substanceLabelsRu() {
      return texts.substanceLabels();
    },
  };
}

/** Keeps the first alert of each id. The most severe come first, and then the alphabet decides. */
export function sortAndDedupeAlerts(alerts: readonly ClinicalAlert[], lng?: string): ClinicalAlert[] {
  const byId = new Map<string, ClinicalAlert>();
  for (const alert of alerts) if (!byId.has(alert.id)) byId.set(alert.id, alert);
  if (byId.size < 2) return [...byId.values()];

  const { compare } = collatorOf(lng);
  return [...byId.values()]
    .map((alert) => ({ alert, title: alert.titleRu }))
    .sort(
      (a, b) =>
        SEVERITY_RANK[a.alert.severity] - SEVERITY_RANK[b.alert.severity] || compare(a.title, b.title),
    )
    .map(({ alert }) => alert);
}

export function getTherapeuticClassLabel(drugClass: TherapeuticClass, lng?: string): string {
  return tCore(`clinical.therapeuticClasses.${drugClass}.label`, { ns: 'safety', lng });
}

export function getClinicalAlertKindLabel(kind: ClinicalAlertKind, lng?: string): string {
  return tCore(`clinical.kinds.${kind}`, { ns: 'safety', lng });
}

export function getClinicalAlertSeverityLabel(severity: ClinicalAlertSeverity, lng?: string): string {
  return tCore(`clinical.severity.${severity}`, { ns: 'safety', lng });
}

/** Stands beside alerts wherever they are shown. */
export function getClinicalSafetyDisclaimer(lng?: string): string {
  return tCore('clinical.disclaimer', { ns: 'safety', lng });
}

const collators = new Map<string, Intl.Collator>();

/** Making a collator takes longer than a whole evaluation. */
function collatorOf(lng: string | undefined): Intl.Collator {
  const { bcp47 } = getLocaleMeta(lng ?? getActiveLocale());
  const known = collators.get(bcp47);
  if (known) return known;
  // Some browsers sort neither Belarusian nor Kazakh, and would fall back to the device's language.
  const collator = new Intl.Collator([bcp47, 'ru']);
  collators.set(bcp47, collator);
  return collator;
}
