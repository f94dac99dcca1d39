/*
 * Holds the drawings of the family icons as SVG path data, with the title, purpose and screens
 * that describe them. The icon component joins the strokes of a glyph into one path without a
 * separator and draws it on a grid of 24. A stroke written out here therefore begins with a
 * capital M, which places it absolutely; a relative start would shift it by the end of the stroke
 * before.
 */
import { defineGlyphs } from './glyph';
import { box, circle } from './shapes';

/**
 * The keys fam-pet and fam-group must stay: unknown keys that begin with them, such as
 * fam-pet-cat, are drawn with these glyphs. Where a tint is given, its number, counted from zero,
 * lands on a closed shape in strokes, such as 2 for the box in fam-access, so keep the two in step
 * when strokes are reordered. Some strokes share points: in fam-care-event the first arc has
 * radius 5 and starts at height 8.4, so its lowest point is 13.4, exactly where the second stroke
 * begins.
 */
export const familyGlyphs = defineGlyphs('family', {
  'fam-member': {
    title: 'Член семьи',
    purpose: 'Карточка члена семьи',
    screens: ['family', 'member-profile'],
    strokes: [circle(12, 7.8, 4.2), 'M4 20.4c.3-4.2 3.4-6.4 8-6.4s7.7 2.2 8 6.4Z'],
    tint: 1,
  },
  'fam-child': {
    title: 'Ребёнок',
    purpose: 'Ребёнок без своего устройства',
    screens: ['family', 'add-member', 'member-profile'],
    strokes: [circle(12, 13, 7.8), 'M12 5.2C11 3.6 12.6 2.4 14 3', 'M9 15.6c1.7 1.7 4.3 1.7 6 0'],
    dots: circle(9.2, 11.8, 1.1) + circle(14.8, 11.8, 1.1),
  },
  'fam-adult': {
    title: 'Взрослый',
    purpose: 'Взрослый член семьи',
    screens: ['family', 'add-member', 'member-profile'],
    strokes: [
      circle(12, 7.2, 3.9),
      'M4 20.6v-.8a6 6 0 0 1 6-6h4a6 6 0 0 1 6 6v.8Z',
      'M9.6 13.8L12 17L14.4 13.8',
    ],
    tint: 1,
  },
  'fam-senior': {
    title: 'Пожилой родственник',
    purpose: 'Пожилой член семьи, которому помогают близкие',
    screens: ['family', 'add-member', 'member-profile'],
    strokes: [
      circle(9.6, 6.8, 3.6),
      'M3.2 20.6V18.4a5.6 5.6 0 0 1 5.6-5.6h1.4c1.4 0 2.6.5 3.6 1.3',
      'M20.6 14.2a2.2 2.2 0 0 0-4.4 0V20.6',
    ],
  },
  'fam-pet': {
    title: 'Питомец',
    purpose: 'Домашний питомец',
    screens: ['family', 'pet-profile', 'add-member'],
    strokes: [
      'M12 11.6c2.7 0 5.4 3 5.4 5.8 0 2-1.6 3-3.3 2.5-1.4-.4-2.8-.4-4.2 0-1.7.5-3.3-.5-3.3-2.5 0-2.8 2.7-5.8 5.4-5.8Z',
      circle(4.7, 11.2, 1.6),
      circle(9, 5.8, 1.8),
      circle(15, 5.8, 1.8),
      circle(19.3, 11.2, 1.6),
    ],
    tint: 0,
  },
  'fam-add-member': {
    title: 'Добавить участника',
    purpose: 'Новый член семьи или питомец',
    screens: ['family', 'add-member'],
    strokes: [
      circle(9.8, 7.6, 4),
      'M2.8 20.2c.2-4.1 2.9-6.2 7-6.2 1 0 1.9.1 2.7.4',
      'M17.8 14.2V20.8',
      'M14.5 17.5H21.1',
    ],
  },
  'fam-invite': {
    title: 'Приглашение',
    purpose: 'Приглашение в семью по ссылке или коду',
    screens: ['family', 'invite-accept'],
    strokes: [
      'M20.8 11.2V7.8a2.6 2.6 0 0 0-2.6-2.6H5.8a2.6 2.6 0 0 0-2.6 2.6v8a2.6 2.6 0 0 0 2.6 2.6H11.6',
      'M4 6.9L12 12.6L20 6.9',
      'M17.8 14.2V20.8',
      'M14.5 17.5H21.1',
    ],
  },
  'fam-group': {
    title: 'Семейная группа',
    purpose: 'Семья как целое: общее пространство заботы',
    screens: ['family', 'invite-accept', 'today'],
    strokes: [
      circle(12, 8.4, 3.2),
      'M6.4 19.6c.2-3.6 2.3-5.4 5.6-5.4s5.4 1.8 5.6 5.4Z',
      'M6.2 11.4a2.5 2.5 0 1 1 .6-4.8',
      'M17.8 11.4a2.5 2.5 0 1 0-.6-4.8',
      'M2.8 17.8c0-1.9.7-3.2 2.2-3.9',
      'M21.2 17.8c0-1.9-.7-3.2-2.2-3.9',
    ],
    tint: 1,
  },
  'fam-access': {
    title: 'Управление доступом',
    purpose: 'Роли, права и передача роли организатора',
    screens: ['family', 'member-profile'],
    strokes: [
      circle(9.8, 7.6, 4),
      'M2.8 20.2c.2-4.1 2.9-6.2 7-6.2.7 0 1.3.1 1.9.2',
      box(13.8, 16, 7.4, 5, 1.4),
      'M15.6 16V14.6a1.9 1.9 0 0 1 3.8 0V16',
    ],
    tint: 2,
  },
  'fam-care-event': {
    title: 'Событие ухода',
    purpose: 'Процедуры, осмотры и другие события ухода',
    screens: ['family', 'care-event-new', 'care-event-detail', 'today'],
    strokes: [
      'M6.2 3.4H4.2V8.4a5 5 0 0 0 10 0V3.4H12.2',
      'M9.2 13.4V15.6a5 5 0 0 0 10 0V13.4',
      circle(19.2, 11, 2.2),
    ],
    tint: 2,
  },
});
