import { beforeEach, describe, expect, it, test } from 'vitest';
import { SUPPORTED_LOCALE_CODES } from '@/core/languages';
import { syncI18nLocale, tCore } from '@/core/texts';
import { aCourse, aMedicine, aMember } from '../../../tests/fixtures/smallFamily';
import type { Course } from '../records/course';
import type { MedicationForm } from '../records/enumerations';
import { datesOverlap } from './courseNode';
import {
  evaluateCabinetClinicalSafety,
  evaluateCandidateCourseSafety,
  evaluateMemberActiveCoursesSafety,
} from './evaluation';
import { INTERACTION_RULES, THERAPEUTIC_CLASS_RULES } from './rules';

beforeEach(() => {
  syncI18nLocale('en');
});

const anna = aMember({ id: 'anna' });

/** "Нурофен GEL": a course named by its medicine and form; tablets need no form. */
function courseOf(medicine: string, id: string, overrides: Partial<Course> = {}): Course {
  const [, name = '', form = 'TABLET'] = /^(.*?)(?: ([A-Z]+))?$/.exec(medicine) ?? [];
  return aCourse({
    id,
    name,
    form: form as MedicationForm,
    memberId: 'anna',
    cabinetMedicineId: null,
    ...overrides,
  });
}

function alertsOf(...medicines: string[]): string[] {
  const courses = medicines.map((medicine, position) => courseOf(medicine, `c${position}`));
  return evaluateMemberActiveCoursesSafety(anna, courses, []).map(
    ({ id, severity }) =>
      `${severity} ${id
        .replace(/:?(anna|c0\|c1):?/g, ':')
        .replace(/:+/g, ' ')
        .trim()}`,
  );
}

test.each([
  ['Парацетамол', 'Панадол SYRUP', ['high dup_inn paracetamol']],
  ['Фенилэфрин SPRAY', 'Фенилэфрин DROPS', ['moderate dup_inn phenylephrine']],
  ['Фенилэфрин SPRAY', 'Фенилэфрин', ['high dup_inn phenylephrine']],
  ['Диклофенак GEL', 'Вольтарен CREAM', ['high dup_inn diclofenac']],
  ['Нурофен', 'Диклофенак', ['high dup_class nsaid']],
  ['Нурофен', 'Диклофенак GEL', []],
  ['Аспирин', 'Нурофен', ['moderate interact aspirin_ibuprofen']],
  ['Нурофен', 'Аспирин', ['moderate interact aspirin_ibuprofen']],
  ['Бисопролол', 'Метопролол', ['moderate dup_class beta_blocker']],
  ['Варфарин', 'Нурофен', ['high interact anticoagulant_nsaid']],
  ['Варфарин', 'Нурофен GEL', []],
  ['Варфарын', 'Ібупрафен', ['high interact anticoagulant_nsaid']],
  ['Силденафил', 'Нитроспрей SPRAY', ['high interact nitrate_pde5']],
  ['Плавикс', 'Омез', ['high interact clopidogrel_omeprazole']],
  ['Плавикс', 'Пантопразол', []],
  ['Эутирокс', 'Мальтофер', ['info interact levothyroxine_spacing']],
  ['Сорбифер', 'Магнелис', ['info interact iron_minerals_spacing']],
  ['Смекта', 'Неизвестное', ['info interact sorbent_spacing']],
  ['Неизвестное', 'Смекта GEL', ['info interact sorbent_spacing']],
  ['Смекта', 'Неизвестное GEL', []],
  ['Смекта', 'Полисорб', ['high dup_inn sorbent']],
  ['Неизвестное', 'Другое', []],
])('%s with %s: %s', (first, second, alerts) => {
  expect(alertsOf(first, second)).toEqual(alerts);
});

test.each([
  ['2025-03-01', '2025-03-10', '2025-03-10', '2025-03-20', true],
  ['2025-03-01', '2025-03-09', '2025-03-10', '2025-03-20', false],
  ['2025-03-15', null, '2025-03-10', '2025-03-15', true],
  ['2025-03-16', undefined, undefined, '2025-03-15', false],
])('%s to %s and %s to %s overlap: %s', (startA, endA, startB, endB, overlap) => {
  const a = { startDateIso: startA, endDateIso: endA };
  const b = { startDateIso: startB, endDateIso: endB };
  expect([datesOverlap(a, b), datesOverlap(b, a)]).toEqual([overlap, overlap]);
});

describe('allergies', () => {
  const alertsFor = (allergies: string[], name: string) =>
    evaluateMemberActiveCoursesSafety({ ...anna, allergies }, [courseOf(name, 'c')], [], null, 'en');

  test.each([
    ['пенициллин', 'Амоксициллин', 'Possible allergy: пенициллин', '(пенициллин (Amoxicillin))'],
    ['Ибупрофен', 'Нурофен', 'Possible allergy: Ибупрофен', '(Ибупрофен)'],
    ['миг', 'Нурофен', 'Possible allergy: миг', '(миг)'],
    ['НПВС', 'Вольтарен', 'Possible allergy: НПВС', '(НПВС (Diclofenac))'],
    ['нурофен: сыпь', 'Ибупрофен', 'Possible allergy: нурофен: сыпь', '(нурофен: сыпь)'],
  ])('to %s in %s', (allergy, name, title, reason) => {
    const [alert, ...others] = alertsFor([` ${allergy} `, allergy.toUpperCase()], name);
    expect(others).toEqual([]);
    expect(alert).toMatchObject({
      id: `allergy:anna:c:${allergy.toLowerCase()}`,
      severity: 'high',
      titleRu: title,
      involvedCourseNames: [name],
      involvedCabinetIds: [],
    });
    expect(alert?.messageRu).toContain(reason);
  });

  test.each([
    ['lidocaine allergy', 'Lidocaine'],
    ['лидокаин (отёк)', 'Lidocaine'],
    ['лидокаин (отёк)', 'Лидокаин 10% спрей'],
    ['swelling after lidocaine', 'Лидокаина гидрохлорид'],
    ['алергія на лідакаін', 'Лидокаин'],
    ['лидокаинге аллергия', 'Лидокаин'],
    ['аллергия на лактозу', 'Лактоза'],
    ['хлоргексидин, новокаин', 'Chlorhexidine'],
    ['codeine - rash', 'Кодеин'],
    ['йод (сыпь)', 'Йод'],
    ['ібупрафен', 'Нурофен'],
    ['Aspirin', 'Ibuprofen'],
    ['ацетилсалициловая кислота', 'Ибупрофен'],
    ['Кардиомагнил', 'Вольтарен'],
    ['на пеніцылін', 'Амаксіцылін 500'],
    ['цэфаласпарыны', 'Цэфтрыяксон'],
    ['нестэроідныя супрацьзапаленчыя', 'Ібупрафен'],
    ['НПЗП', 'Нурафен'],
    ['нікацінавая кіслата', 'Никотиновая кислота'],
    ['сверб ад ёду', 'Йод'],
    ['пенициллиндерге аллергия', 'Амоксициллин'],
    ['қабынуға қарсы дәрілер', 'Ибупрофен'],
    ['йодқа аллергия', 'Йод'],
    ['найзға', 'Нимесулид'],
    ['кеппраға аллергия', 'Кеппра'],
    ['аллергия на Атектуру', 'Атектура'],
    // The first with a Latin "B".
    ['алергія на вітамін B12', 'Вітамін В12'],
    ['вітаміны групы B', 'Вітамін B12'],
    ['витамины A, E и Б-12: сыпь', 'Витамин B12'],
    ['C дәруменіне аллергия', 'C дәрумені'],
    ['B тобындағы дәрумендер', 'В12 витамині'],
    ['витамин Б 12 (сыпь)', 'Витамин B12'],
  ])('to "%s" are found in %s', (allergy, name) => {
    expect(alertsFor([allergy], name)).toHaveLength(1);
  });

  test.each([
    ['lidocaine allergy', 'Allergy relief'],
    ['никотиновая кислота', 'Фолиевая кислота'],
    ['витамин B12 (сыпь)', 'Витамин D'],
    ['вітамін B12 (сып)', 'Вітамін D'],
    ['вітамін B1 (сып)', 'Вітамін B12'],
    ['витамин В 12 (сыпь)', 'Витамин B6'],
    ['витамин C', 'Кальций с витамином D3'],
    ['витамин D, сыпь в детстве', 'Витамин B12'],
    ['сіроп ад кашлю, дзіцячы', 'Дзіцячы сіроп для сну'],
    ['ацетилсалицил қышқылы', 'Фолий қышқылы'],
    ['жөтелге қарсы шәрбат', 'Балаларға арналған шәрбат'],
    ['ёлка', 'Йод'],
    ['не міг дыхаць пасля арэхаў', 'МИГ 400'],
    ['пасля арэхаў ледзь міг дыхаць', 'МИГ 400'],
    ['чханне кожнай раніцы', 'Ранитидин'],
    ['запаленчая рэакцыя на ўкус', 'Нурофен'],
    ['Терафлю', 'Терафлекс'],
    ['шерсть собак', 'Бравекто для собак'],
    ['метамизол натрия', 'Диклофенак натрия'],
    ['лидокаин спрей', 'Спрей для носа'],
    ['пенициллин', 'Нурофен'],
    ['йо', 'Йод йо'],
    ['  ', 'Нурофен'],
    ['пыльца', 'Нурофен'],
    ['кетонал, отёк', 'Парацетамол'],
  ])('to "%s" don’t concern %s', (allergy, name) => {
    expect(alertsFor([allergy], name)).toEqual([]);
  });
});

describe('alert texts', () => {
  const courses = ['Нурофен', 'Диклофенак', 'Варфарин', 'Миг'].map((name, at) => courseOf(name, `c${at}`));
  const member = { ...anna, allergies: ['НПВС'] };

  it('are complete in every language', () => {
    for (const locale of SUPPORTED_LOCALE_CODES) {
      const alerts = evaluateMemberActiveCoursesSafety(member, courses, [], null, locale);
      expect(new Set(alerts.map((alert) => alert.kind)).size).toBe(4);
      for (const { titleRu, messageRu, adviceRu, substanceLabelsRu } of alerts) {
        const texts = [titleRu, messageRu, adviceRu, ...substanceLabelsRu];
        expect(texts.filter((text) => !text || /clinical\.|\{\{/.test(text))).toEqual([]);
      }
    }
  });

  const advicesIn = (lng: string) =>
    [
      ...THERAPEUTIC_CLASS_RULES.map(({ drugClass }) => `therapeuticClasses.${drugClass}.advice` as const),
      ...INTERACTION_RULES.map(({ id }) => `interactions.${id}.advice` as const),
    ].map((key) => tCore(`clinical.${key}`, { ns: 'safety', lng }));

  it('say who is to be asked: on the card nothing before them does', () => {
    const questions = advicesIn('en').filter((advice) => /\b(ask|tell|confirm)\b/i.test(advice));
    expect(questions.length).toBeGreaterThan(4);
    expect(questions.filter((advice) => !advice.includes('doctor'))).toEqual([]);
  });

  // The printed report puts "Discussion point for your doctor:" before each.
  it.each(SUPPORTED_LOCALE_CODES)('in %s begin no advice by sending to the doctor', (lng) => {
    expect(
      advicesIn(lng).filter((advice) => /^(\S+ ){0,4}\S*(doctor|врач|рач[уа]|дәрігер)/i.test(advice)),
    ).toEqual([]);
  });

  it('follow the current language, unless one was given', () => {
    const [live] = evaluateMemberActiveCoursesSafety(anna, courses, []);
    const [english] = evaluateMemberActiveCoursesSafety(anna, courses, [], null, 'EN');
    const title = english?.titleRu;
    expect(live?.titleRu).toBe(title);
    syncI18nLocale('ru');
    expect(live?.titleRu).not.toBe(title);
    expect(english?.titleRu).toBe(title);
  });
});

describe('a course being entered', () => {
  const courses = [
    courseOf('Диклофенак', 'a'),
    courseOf('Варфарин', 'b', { status: 'PAUSED' }),
    courseOf('Миг', 'c'),
  ];
  const candidate = {
    memberId: 'anna',
    name: 'Ибупрофен',
    form: 'TABLET',
    startDateIso: '2025-03-03',
  } as const;
  const evaluate = (entered: Parameters<typeof evaluateCandidateCourseSafety>[0]) =>
    evaluateCandidateCourseSafety(entered, courses, [], { ...anna, allergies: ['Medication'] }).map(
      ({ id }) => id,
    );

  it('is checked with the active courses other than itself', () => {
    expect(evaluate(candidate)).toEqual([
      'dup_inn:anna:__candidate__|c:ibuprofen',
      'dup_class:anna:__candidate__|a:nsaid',
    ]);
    expect(evaluate({ ...candidate, id: 'c' })).toEqual(['dup_class:anna:a|c:nsaid']);
    expect(evaluate({ ...candidate, endDateIso: '2025-03-02' })).toEqual([]);
  });

  it('is not checked before anything is entered', () => {
    expect(evaluate({ ...candidate, name: ' ' })).toEqual([]);
  });
});

it('lists the family’s alerts by member, course and cabinet medicine', () => {
  const medicine = aMedicine({ id: 'box', name: 'Boxed', inn: 'Неведомин' });
  const boris = aMember({ id: 'boris', role: 'MEMBER_WITH_DEVICE', allergies: ['неведомин'] });
  const gone = aMember({ id: 'gone', isArchived: true, allergies: ['неведомин'] });
  const courses = [
    courseOf('', 'a', { cabinetMedicineId: 'box' }),
    courseOf('Second', 'b', { cabinetMedicineId: 'box' }),
    courseOf('Third', 'c', { memberId: 'boris', cabinetMedicineId: 'box' }),
    courseOf('Secret', 'd', { memberId: 'boris', cabinetMedicineId: 'box', visibility: 'PRIVATE' }),
    courseOf('Fourth', 'e', { memberId: 'gone', cabinetMedicineId: 'box' }),
    courseOf('Смекта', 'f'),
  ];
  const summary = evaluateCabinetClinicalSafety(courses, [medicine], [anna, boris, gone], anna, 'en');
  const ids = (alerts?: { id: string }[]) => alerts?.map(({ id }) => id);
  const duplicate = 'dup_inn:anna:a|b:raw:неведомин';
  const allergy = 'allergy:boris:c:неведомин';
  const spacing = ['interact:sorbent_spacing:anna:a|f', 'interact:sorbent_spacing:anna:b|f'];
  expect(ids(summary.allAlerts)).toEqual([duplicate, allergy, ...spacing]);
  expect(Object.keys(summary.alertsByMemberId)).toEqual(['anna', 'boris']);
  expect(ids(summary.alertsByCourseId.a)).toEqual([duplicate, spacing[0]]);
  expect(ids(summary.alertsByCabinetId.box)).toEqual([duplicate, ...spacing, allergy]);
  expect(summary.allAlerts[0]?.involvedCourseNames).toEqual(['Boxed', 'Second']);
  expect([summary.highCount, summary.moderateCount]).toEqual([2, 0]);
});
