import type { LocaleCode } from '@/core/languages';
import { getActiveLocale, tCore } from '@/core/texts';
import type { CabinetMedicine } from '../records/cabinet';
import type { Course } from '../records/course';
import type { MedicationForm } from '../records/enumerations';
import { trimmed } from '../records/storedTexts';
import { type ActiveSubstance, extractActiveSubstances } from './activeSubstances';
import { INTERACTION_RULES, type InteractionSide, TOPICAL_FORMS } from './rules';

/** A course prepared for the checks. */
export interface SafetyCourseNode {
  id: string;
  name: string;
  form: MedicationForm | undefined;
  cabinetMedicineId: string | null;
  startDateIso: string | null | undefined;
  endDateIso: string | null | undefined;
  rawInn: string | null;
  rawComposition: string | null;
  substances: ActiveSubstance[];
  isTopical: boolean;
  /** For each interaction rule, the substances by which the course is on either side of it. */
  interactionSides: { a: ActiveSubstance[]; b: ActiveSubstance[] }[];
}

/** What the checks read of a course, or of one that is still being entered. */
export interface SafetyCourse {
  id?: string;
  name: string;
  form?: MedicationForm | null;
  cabinetMedicineId?: string | null;
  /** Only a course that is being entered has its own; others read their cabinet medicine's. */
  inn?: string | null;
  composition?: string | null;
  startDateIso?: string | null;
  endDateIso?: string | null;
}

const CANDIDATE_ID = '__candidate__';

export function buildNode(
  course: SafetyCourse,
  medicinesById: ReadonlyMap<string, CabinetMedicine>,
  lng?: string,
): SafetyCourseNode {
  const medicine = course.cabinetMedicineId ? medicinesById.get(course.cabinetMedicineId) : undefined;
  const form = course.form ?? medicine?.form;
  const rawInn = course.inn ?? medicine?.inn ?? null;
  const rawComposition = course.composition ?? medicine?.composition ?? null;
  const isTopical = form !== undefined && TOPICAL_FORMS.has(form);
  const substances = extractActiveSubstances(
    { name: course.name, inn: rawInn, composition: rawComposition, form },
    lng,
  );
  return {
    id: course.id ?? CANDIDATE_ID,
    name:
      trimmed(course.name) ||
      trimmed(medicine?.name) ||
      tCore('clinical.fallbackMedicine', { ns: 'safety', lng }),
    form,
    cabinetMedicineId: course.cabinetMedicineId ?? null,
    startDateIso: course.startDateIso,
    endDateIso: course.endDateIso,
    rawInn,
    rawComposition,
    substances,
    isTopical,
    interactionSides: INTERACTION_RULES.map(({ matchA, matchB }) => ({
      a: nodeMatchesSpec({ substances, isTopical }, matchA),
      b: nodeMatchesSpec({ substances, isTopical }, matchB),
    })),
  };
}

interface BuiltNode {
  medicine: CabinetMedicine | undefined;
  lng: string | undefined;
  locale: LocaleCode;
  node: SafetyCourseNode;
}

// Screens check the whole family again whenever something in it changes, and while a person types.
const builtNodes = new WeakMap<Course, BuiltNode>();

/** Gives the node of a stored course, as built before while nothing that it comes from has changed. */
export function nodeOfCourse(
  course: Course,
  medicinesById: ReadonlyMap<string, CabinetMedicine>,
  lng?: string,
): SafetyCourseNode {
  const medicine = course.cabinetMedicineId ? medicinesById.get(course.cabinetMedicineId) : undefined;
  const locale = getActiveLocale();
  const built = builtNodes.get(course);
  if (built && built.medicine === medicine && built.lng === lng && built.locale === locale) return built.node;
  const node = buildNode(course, medicinesById, lng);
  builtNodes.set(course, { medicine, lng, locale, node });
  return node;
}

/** Gives the substances by which a course is on one side of an interaction. */
export function nodeMatchesSpec(
  { substances, isTopical }: Pick<SafetyCourseNode, 'substances' | 'isTopical'>,
  side: InteractionSide,
): ActiveSubstance[] {
  if (side.anyOtherCourse) return substances;
  if (side.systemicOnly && isTopical) return [];
  return substances.filter(
    ({ canonicalId, drugClasses }) =>
      side.substances?.some((id) => id === canonicalId) ||
      side.classes?.some((drugClass) => drugClasses.includes(drugClass)),
  );
}

/** Tells whether both courses are taken on some day. A missing date leaves that end open. */
export function datesOverlap(
  a: Pick<SafetyCourseNode, 'startDateIso' | 'endDateIso'>,
  b: Pick<SafetyCourseNode, 'startDateIso' | 'endDateIso'>,
): boolean {
  return startOf(a) <= endOf(b) && startOf(b) <= endOf(a);
}

function startOf({ startDateIso }: Pick<SafetyCourseNode, 'startDateIso'>): string {
  return startDateIso || '0000-01-01';
}

function endOf({ endDateIso }: Pick<SafetyCourseNode, 'endDateIso'>): string {
  return endDateIso || '9999-12-31';
}
