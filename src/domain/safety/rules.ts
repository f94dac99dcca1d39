import type { MedicationForm } from '../records/enumerations';
import type { DrugClass, SubstanceId } from './substances';

export type ClinicalAlertSeverity = 'high' | 'moderate' | 'info';

/** The order of alerts. */
export const SEVERITY_RANK: Readonly<Record<ClinicalAlertSeverity, number>> = {
  high: 0,
  moderate: 1,
  info: 2,
};

/** Forms that act where they are put; every other form, and a missing one, counts as systemic. */
export const TOPICAL_FORMS: ReadonlySet<MedicationForm> = new Set<MedicationForm>([
  'OINTMENT',
  'CREAM',
  'GEL',
  'PATCH',
  'SPRAY',
  'DROPS',
  'INHALER',
  'CONSUMABLE',
]);

/** Classes of which two different substances should not be taken together. */
export const THERAPEUTIC_CLASS_RULES = [
  { drugClass: 'nsaid', severity: 'high', systemicOnly: true },
  { drugClass: 'anticoagulant', severity: 'high', systemicOnly: false },
  { drugClass: 'ace_arb', severity: 'high', systemicOnly: false },
  { drugClass: 'beta_blocker', severity: 'moderate', systemicOnly: false },
  { drugClass: 'ppi', severity: 'moderate', systemicOnly: false },
  { drugClass: 'statin', severity: 'high', systemicOnly: false },
  { drugClass: 'ssri', severity: 'high', systemicOnly: false },
] as const satisfies readonly {
  drugClass: DrugClass;
  severity: ClinicalAlertSeverity;
  systemicOnly: boolean;
}[];

/** What one of the two courses of an interaction holds: one of the substances or classes. */
export interface InteractionSide {
  substances?: readonly SubstanceId[];
  classes?: readonly DrugClass[];
  /** Only in a form that acts on the whole body. */
  systemicOnly?: boolean;
  /** Any systemic course at all, even one whose substances are unknown. */
  anyOtherCourse?: boolean;
}

interface InteractionRow {
  id: string;
  severity: ClinicalAlertSeverity;
  matchA: InteractionSide;
  matchB: InteractionSide;
}

const INTERACTIONS = [
  {
    id: 'anticoagulant_nsaid',
    severity: 'high',
    matchA: { classes: ['anticoagulant'] },
    matchB: { classes: ['nsaid'], systemicOnly: true },
  },
  {
    id: 'anticoagulant_antiplatelet',
    severity: 'high',
    matchA: { classes: ['anticoagulant'] },
    matchB: { classes: ['antiplatelet'] },
  },
  { id: 'nitrate_pde5', severity: 'high', matchA: { classes: ['nitrate'] }, matchB: { classes: ['pde5'] } },
  {
    id: 'clopidogrel_omeprazole',
    severity: 'high',
    matchA: { substances: ['clopidogrel'] },
    matchB: { substances: ['omeprazole', 'esomeprazole'] },
  },
  {
    id: 'aspirin_ibuprofen',
    severity: 'moderate',
    matchA: { substances: ['aspirin'] },
    matchB: { substances: ['ibuprofen'], systemicOnly: true },
  },
  {
    id: 'ace_arb_ksparing',
    severity: 'high',
    matchA: { classes: ['ace_arb'] },
    matchB: { classes: ['k_sparing_diuretic', 'potassium'] },
  },
  {
    id: 'ace_arb_nsaid',
    severity: 'moderate',
    matchA: { classes: ['ace_arb'] },
    matchB: { classes: ['nsaid'], systemicOnly: true },
  },
  {
    id: 'macrolide_statin',
    severity: 'high',
    matchA: { substances: ['clarithromycin', 'erythromycin'] },
    matchB: { substances: ['simvastatin', 'atorvastatin'] },
  },
  {
    id: 'methotrexate_nsaid',
    severity: 'high',
    matchA: { classes: ['methotrexate'] },
    matchB: { classes: ['nsaid'], systemicOnly: true },
  },
  {
    id: 'ssri_nsaid',
    severity: 'moderate',
    matchA: { classes: ['ssri'] },
    matchB: { classes: ['nsaid', 'anticoagulant'], systemicOnly: true },
  },
  {
    id: 'ssri_triptan',
    severity: 'moderate',
    matchA: { classes: ['ssri'] },
    matchB: { classes: ['triptan'] },
  },
  {
    id: 'qt_stack',
    severity: 'moderate',
    matchA: { substances: ['amiodarone', 'ondansetron', 'fluconazole'] },
    matchB: {
      substances: ['azithromycin', 'clarithromycin', 'levofloxacin', 'ciprofloxacin', 'escitalopram'],
    },
  },
  {
    id: 'levothyroxine_spacing',
    severity: 'info',
    matchA: { classes: ['thyroid'] },
    matchB: { classes: ['iron', 'calcium', 'magnesium', 'antacid', 'ppi'] },
  },
  {
    id: 'antibiotic_minerals_spacing',
    severity: 'moderate',
    matchA: { classes: ['tetracycline', 'fluoroquinolone'] },
    matchB: { classes: ['iron', 'calcium', 'magnesium', 'zinc', 'antacid'] },
  },
  {
    id: 'iron_minerals_spacing',
    severity: 'info',
    matchA: { classes: ['iron'] },
    matchB: { classes: ['calcium', 'magnesium', 'zinc', 'antacid'] },
  },
  {
    id: 'sorbent_spacing',
    severity: 'info',
    matchA: { classes: ['sorbent'] },
    matchB: { anyOtherCourse: true },
  },
] as const satisfies readonly InteractionRow[];

export interface InteractionRule extends InteractionRow {
  id: (typeof INTERACTIONS)[number]['id'];
}

export const INTERACTION_RULES: readonly InteractionRule[] = INTERACTIONS;

/** Words for whole groups of medicines that people are allergic to, found anywhere in the entry in any spelling. */
export const ALLERGY_GROUPS: readonly {
  id: string;
  patterns: readonly string[];
  classes: readonly DrugClass[];
  substances?: readonly SubstanceId[];
}[] = [
  {
    id: 'penicillin',
    patterns: ['пенициллин', 'penicillin', 'амокси', 'amoxi'],
    classes: ['penicillin'],
  },
  {
    id: 'cephalosporin',
    patterns: ['цефалоспор', 'cephalosporin'],
    classes: ['cephalosporin'],
  },
  { id: 'macrolide', patterns: ['макролид', 'macrolide'], classes: ['macrolide'] },
  {
    id: 'fluoroquinolone',
    patterns: ['фторхинолон', 'fluoroquinolone'],
    classes: ['fluoroquinolone'],
  },
  { id: 'tetracycline', patterns: ['тетрациклин', 'tetracycline'], classes: ['tetracycline'] },
  {
    id: 'nsaid',
    patterns: [
      'нпвс',
      'нпвп',
      'нестероид',
      'нпзп',
      'нспз',
      '[ьі]запаленч',
      'ққсд',
      'ққсп',
      'қабынуға қарсы',
      'nsaid',
      'аспирин',
      'салицилат',
      'salicylate',
    ],
    classes: ['nsaid'],
    substances: ['aspirin'],
  },
  {
    id: 'paracetamol',
    patterns: ['парацетамол', 'paracetamol', 'acetaminophen'],
    classes: ['paracetamol'],
    substances: ['paracetamol'],
  },
];
