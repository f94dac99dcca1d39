import { tCore } from '@/core/texts';
import type { FamilyMember } from '../records/member';
import type { ActiveSubstance } from './activeSubstances';
import { type ClinicalAlert, getTherapeuticClassLabel, makeLiveSafetyAlert } from './alerts';
import { datesOverlap, type SafetyCourseNode } from './courseNode';
import { INTERACTION_RULES, type InteractionSide, THERAPEUTIC_CLASS_RULES } from './rules';
import type { DrugClass } from './substances';

/** Two courses of one member, and what their alerts need in common. */
interface Pair {
  a: SafetyCourseNode;
  b: SafetyCourseNode;
  member: FamilyMember;
  /** The same whichever course comes first. */
  key: string;
  /** Substances of a that b holds too. */
  shared: ActiveSubstance[];
  lng: string | undefined;
}

/** Classes of which a double dose matters even on the skin. */
const DOUBLE_DOSE_CLASSES: readonly DrugClass[] = [
  'paracetamol',
  'nsaid',
  'anticoagulant',
  'ace_arb',
  'beta_blocker',
  'statin',
];

/** Checks two courses that are taken on the same days, for the same substance, the same class and interactions. */
export function checkPair(
  a: SafetyCourseNode,
  b: SafetyCourseNode,
  member: FamilyMember,
  lng?: string,
): ClinicalAlert[] {
  if (!datesOverlap(a, b)) return [];
  const key = [a.id, b.id].sort().join('|');
  const shared = a.substances.filter(({ canonicalId }) => holds(b, canonicalId));
  const pair = { a, b, member, key, shared, lng };
  return [...findDuplicate(pair), ...findSameClass(pair), ...findInteractions(pair)];
}

function findDuplicate({ a, b, member, key, shared, lng }: Pair): ClinicalAlert[] {
  if (shared.length === 0) return [];
  const ids = shared.map(({ canonicalId }) => canonicalId).sort();
  const isSerious =
    !a.isTopical ||
    !b.isTopical ||
    shared.some(({ drugClasses }) => DOUBLE_DOSE_CLASSES.some((one) => drugClasses.includes(one)));
  const options = { ns: 'safety', lng } as const;
  const names = () => shared.map((substance) => substance.displayNameRu);
  const alert = makeLiveSafetyAlert(
    {
      id: `dup_inn:${member.id}:${key}:${ids.join(',')}`,
      kind: 'DUPLICATE_INN',
      severity: isSerious ? 'high' : 'moderate',
    },
    member,
    [a, b],
    {
      title: () => tCore('clinical.alerts.duplicateInnTitle', { ...options, substances: names().join(', ') }),
      message: () =>
        tCore('clinical.alerts.duplicateInnMessage', {
          ...options,
          nameA: a.name,
          nameB: b.name,
          substances: names().join(', '),
        }),
      advice: () => tCore('clinical.alerts.duplicateInnAdvice', options),
      substanceLabels: names,
    },
  );
  return [alert];
}

function findSameClass({ a, b, member, key, shared, lng }: Pair): ClinicalAlert[] {
  const options = { ns: 'safety', lng } as const;
  return THERAPEUTIC_CLASS_RULES.flatMap(({ drugClass, severity, systemicOnly }) => {
    if (systemicOnly && (a.isTopical || b.isTopical)) return [];
    const ofClass = (substance: ActiveSubstance) => substance.drugClasses.includes(drugClass);
    const ofA = a.substances.find(ofClass);
    const ofB = b.substances.find(ofClass);
    if (!ofA || !ofB || ofA.canonicalId === ofB.canonicalId || shared.includes(ofA)) return [];
    if (isAspirinWithIbuprofen(ofA, ofB)) return [];

    const text = `clinical.therapeuticClasses.${drugClass}` as const;
    return makeLiveSafetyAlert(
      { id: `dup_class:${member.id}:${key}:${drugClass}`, kind: 'THERAPEUTIC_DUPLICATE', severity },
      member,
      [a, b],
      {
        title: () =>
          tCore('clinical.alerts.therapeuticDupTitle', {
            ...options,
            groupLabel: getTherapeuticClassLabel(drugClass, lng),
          }),
        message: () =>
          tCore('clinical.alerts.therapeuticDupMessage', {
            ...options,
            nameA: a.name,
            subA: ofA.displayNameRu,
            nameB: b.name,
            subB: ofB.displayNameRu,
            details: tCore(`${text}.message`, options),
          }),
        advice: () => tCore(`${text}.advice`, options),
        substanceLabels: () => [ofA.displayNameRu, ofB.displayNameRu],
      },
    );
  });
}

/** An interaction of its own names this pair, and more exactly. */
function isAspirinWithIbuprofen(one: ActiveSubstance, other: ActiveSubstance): boolean {
  const ids = [one.canonicalId, other.canonicalId];
  return ids.includes('aspirin') && ids.includes('ibuprofen');
}

function findInteractions({ a, b, member, key, lng }: Pair): ClinicalAlert[] {
  const [onlyOfA] = a.substances;
  const isOneSubstance =
    a.substances.length === 1 && b.substances.length === 1 && holds(b, onlyOfA?.canonicalId);
  if (isOneSubstance) return [];

  const options = { ns: 'safety', lng } as const;
  return INTERACTION_RULES.flatMap(({ id, severity, matchB }, rule) => {
    const matched = matchRule(rule, matchB, a, b) ?? matchRule(rule, matchB, b, a);
    if (!matched) return [];
    const text = `clinical.interactions.${id}` as const;
    return makeLiveSafetyAlert(
      { id: `interact:${id}:${member.id}:${key}`, kind: 'INTERACTION', severity },
      member,
      [a, b],
      {
        title: () => tCore(`${text}.title`, options),
        message: () =>
          tCore('clinical.alerts.interactionMessage', {
            ...options,
            nameA: a.name,
            nameB: b.name,
            details: tCore(`${text}.message`, options),
          }),
        advice: () => tCore(`${text}.advice`, options),
        substanceLabels: () => [...new Set(matched.map((substance) => substance.displayNameRu))],
      },
    );
  });
}

/** Gives the substances that interact when the first course is on side A and the second on side B. */
function matchRule(
  rule: number,
  sideB: InteractionSide,
  first: SafetyCourseNode,
  second: SafetyCourseNode,
): ActiveSubstance[] | undefined {
  const ofFirst = first.interactionSides[rule]?.a ?? [];
  const ofSecond = second.interactionSides[rule]?.b ?? [];
  const isMatched = sideB.anyOtherCourse ? isAnyOtherCourse(second) : ofSecond.length > 0;
  return ofFirst.length > 0 && isMatched ? [...ofFirst, ...ofSecond] : undefined;
}

/** What a sorbent binds: everything swallowed, known or not, but another sorbent. */
function isAnyOtherCourse(node: SafetyCourseNode): boolean {
  return !node.isTopical && !node.substances.some(({ drugClasses }) => drugClasses.includes('sorbent'));
}

function holds(node: SafetyCourseNode, canonicalId: string | undefined): boolean {
  return node.substances.some((substance) => substance.canonicalId === canonicalId);
}
