// What the galleries show: short texts, and those that strain a layout.
import type { ClinicalAlert } from '@/domain/safety/alerts';
import type { LiveIntakeBannerPayload } from '@/notifications/types';

export const longName = 'Магния цитрат с витамином B6, таблетки с пролонгированным высвобождением';
export const longSentence =
  'Бұл препаратты тамақтан кейін, ішінде кемінде екі сағат үзіліс қалдырып, көп сумен ішіңіз.';

export const dueIntake: LiveIntakeBannerPayload = {
  slotId: 'gallery',
  medicationName: longName,
  doseLabel: '1,5 таблетки',
  mealLabel: 'после еды',
  memberName: 'Анна-Мария',
  scheduledTime: '08:30',
  medicationForm: 'TABLET',
};

function alertOf(
  kind: ClinicalAlert['kind'],
  severity: ClinicalAlert['severity'],
  titleRu: string,
): ClinicalAlert {
  return {
    id: `${kind} ${severity}`,
    kind,
    severity,
    memberId: 'gallery',
    memberName: 'Анна-Мария',
    involvedCourseIds: [],
    involvedCourseNames: [],
    involvedCabinetIds: [],
    titleRu,
    messageRu: longSentence,
    adviceRu: 'уточните у врача, нужны ли оба препарата',
    substanceLabelsRu: [],
  };
}

export const alerts: Record<ClinicalAlert['severity'], ClinicalAlert> = {
  high: alertOf('ALLERGY_MATCH', 'high', 'Возможная аллергия: пенициллины'),
  moderate: alertOf('DUPLICATE_INN', 'moderate', 'Одно действующее вещество: ибупрофен'),
  info: alertOf('INTERACTION', 'info', 'Железо и кальций'),
};
