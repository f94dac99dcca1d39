import { tCore } from '@/core/texts';
import type { FamilyMember } from '../records/member';
import { textsOf } from '../records/storedLists';
import type { ActiveSubstance } from './activeSubstances';
import { type ClinicalAlert, makeLiveSafetyAlert } from './alerts';
import type { SafetyCourseNode } from './courseNode';
import { aliasMatchesNormalized, findSubstances, inEitherSpelling, normalizeText } from './matching';
import { ALLERGY_GROUPS } from './rules';
import { namesIn, shareName } from './sharedName';
import { type ClinicalSubstance, findClinicalSubstance } from './substances';

const MIN_ALLERGY_LENGTH = 3;

/**
 * Finds the member's allergies in a course: by name anywhere in its texts, or by a group of medicines that
 * the entry speaks of and one of the course's substances belongs to.
 */
export function checkAllergyForNode(
  node: SafetyCourseNode,
  member: FamilyMember,
  lng?: string,
): ClinicalAlert[] {
  const entries = textsOf(member.allergies);
  if (entries.length === 0) return [];
  const texts = everyNameIn(node);
  const names = namesIn(texts);

  return entries.flatMap((allergy) => {
    const entry = normalizeText(allergy);
    if (entry.length < MIN_ALLERGY_LENGTH) return [];
    // People write more than the name: "ибупрофен (сыпь)", "аллергия на ибупрофен".
    const substances = findSubstances(entry);
    const isNamed =
      aliasMatchesNormalized(texts, entry) ||
      node.substances.some(({ canonicalId }) => substances.some(({ id }) => id === canonicalId)) ||
      shareName(namesIn(entry), names);
    const relative = isNamed ? undefined : findByGroup(node, entry, substances);
    if (!isNamed && !relative) return [];

    const options = { ns: 'safety', lng } as const;
    const reason = () => (relative ? `${allergy} (${relative.displayNameRu})` : allergy);
    return makeLiveSafetyAlert(
      { id: `allergy:${member.id}:${node.id}:${entry}`, kind: 'ALLERGY_MATCH', severity: 'high' },
      member,
      [node],
      {
        title: () => tCore('clinical.alerts.allergyTitle', { ...options, allergy }),
        message: () =>
          tCore('clinical.alerts.allergyMessage', {
            ...options,
            memberName: member.name,
            allergy,
            medicineName: node.name,
            reason: reason(),
          }),
        advice: () => tCore('clinical.alerts.allergyAdvice', options),
        substanceLabels: () => node.substances.map((substance) => substance.displayNameRu),
      },
    );
  });
}

/** Everything that an allergy may be called by: a brand's allergy is found through the substance's aliases. */
function everyNameIn(node: SafetyCourseNode): string {
  const substanceNames = node.substances.flatMap(({ canonicalId, displayNameRu }) => [
    displayNameRu,
    ...(findClinicalSubstance(canonicalId)?.aliases ?? []),
  ]);
  return normalizeText([node.name, node.rawInn, node.rawComposition, ...substanceNames].join(' '));
}

const GROUPS = ALLERGY_GROUPS.map((group) => ({
  ...group,
  pattern: new RegExp(group.patterns.map(inEitherSpelling).join('|'), 'u'),
}));

function findByGroup(
  node: SafetyCourseNode,
  entry: string,
  named: readonly ClinicalSubstance[],
): ActiveSubstance | undefined {
  // What holds for one name of a substance holds for all: "Aspirin", "Аспирин", "Кардиомагнил".
  const words = [entry, ...named.flatMap(({ aliases }) => aliases)].join(' ');
  for (const { pattern, classes, substances } of GROUPS) {
    if (!pattern.test(words)) continue;
    const relative = node.substances.find(
      ({ canonicalId, drugClasses }) =>
        drugClasses.some((drugClass) => classes.includes(drugClass)) ||
        substances?.some((id) => id === canonicalId),
    );
    if (relative) return relative;
  }
  return undefined;
}
