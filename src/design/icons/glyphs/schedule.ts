/*
 * Draws the icons of the 'schedule' category: times of day, meals, and the rhythm and limits of a
 * course. The table is plain path data that defineGlyphs turns into definitions at module load, in
 * the order written. Entries without a tint, such as the three meal glyphs and sched-dosage, come
 * out with no duotoneFills key at all, so whoever draws the active icon must expect it to be
 * absent. Where a title is too long to be read aloud, as with sched-prn and sched-repeat, a label
 * takes its place in accessibilityLabel.
 */
import { defineGlyphs } from './glyph';
import { circle } from './shapes';

/**
 * The sun on the horizon, shared as the tint of sched-morning and sched-evening. The arc starts at
 * (7.5, 18.5) and runs 9 units to the right with radius 4.5, so it ends at (16.5, 18.5) and peaks
 * at y 14; Z closes it along the horizon line at y 18.5. Both glyphs stroke the same arc without
 * the Z, so a change of the shape has to be made here and in those two strokes, or the fill leaves
 * its outline. It must stay above the table, which reads it while the module loads.
 */
const halfDisc = 'M7.5 18.5a4.5 4.5 0 0 1 9 0Z';

// For the meal glyphs time runs from left to right: the capsule comes before, over or after the bowl.
export const scheduleGlyphs = defineGlyphs('schedule', {
  'sched-morning': {
    title: 'Утро',
    purpose: 'Утренняя группа приёмов (до 12:00)',
    screens: ['today', 'course-new'],
    strokes: [
      'M3 18.5H21',
      'M7.5 18.5a4.5 4.5 0 0 1 9 0',
      'M12 7.4V9.8',
      'M5.2 11.2L6.9 12.9',
      'M18.8 11.2L17.1 12.9',
    ],
    tint: halfDisc,
  },
  'sched-afternoon': {
    title: 'День',
    purpose: 'Дневная группа приёмов (12:00–17:00)',
    screens: ['today', 'course-new'],
    strokes: [
      circle(12, 12, 4),
      'M12 2.8V4.6',
      'M12 19.4V21.2',
      'M2.8 12H4.6',
      'M19.4 12H21.2',
      'M5.5 5.5L6.8 6.8',
      'M17.2 17.2L18.5 18.5',
      'M5.5 18.5L6.8 17.2',
      'M17.2 6.8L18.5 5.5',
    ],
    tint: 0,
  },
  'sched-evening': {
    title: 'Вечер',
    purpose: 'Вечерняя группа приёмов (17:00–22:00)',
    screens: ['today', 'course-new'],
    strokes: ['M3 18.5H21', 'M7.5 18.5a4.5 4.5 0 0 1 9 0', 'M12 3.8V9.8', 'M9.4 7.4L12 10L14.6 7.4'],
    tint: halfDisc,
  },
  'sched-night': {
    title: 'Ночь',
    purpose: 'Ночная группа приёмов (после 22:00)',
    screens: ['today', 'course-new'],
    strokes: ['M20 14.4A8.4 8.4 0 1 1 9.6 4a6.8 6.8 0 0 0 10.4 10.4Z', 'M17.2 3.8V8', 'M15.1 5.9H19.3'],
    tint: 0,
  },
  'sched-before-meal': {
    title: 'До еды',
    purpose: 'Приём за некоторое время до еды',
    screens: ['today', 'intake-detail', 'course-new'],
    strokes: [
      'M3 9.2a1.8 1.8 0 0 1 3.6 0v6.6a1.8 1.8 0 0 1-3.6 0Z',
      'M3 12.5H6.6',
      'M9.4 12H21a5.8 5.8 0 0 1-11.6 0Z',
      'M13.4 4.8c-1.2 1.4 1.2 2.2 0 3.8M17 4.8c-1.2 1.4 1.2 2.2 0 3.8',
    ],
  },
  'sched-with-meal': {
    title: 'Во время еды',
    purpose: 'Приём вместе с едой',
    screens: ['today', 'intake-detail', 'course-new'],
    strokes: [
      'M3.6 12H20.4a8.4 8.4 0 0 1-16.8 0Z',
      'M9.2 4.2h5.6a2 2 0 0 1 0 4H9.2a2 2 0 0 1 0-4Z',
      'M12 4.2V8.2',
    ],
  },
  'sched-after-meal': {
    title: 'После еды',
    purpose: 'Приём после еды',
    screens: ['today', 'intake-detail', 'course-new'],
    strokes: [
      'M3 12H14.6a5.8 5.8 0 0 1-11.6 0Z',
      'M7 4.8c-1.2 1.4 1.2 2.2 0 3.8M10.6 4.8c-1.2 1.4 1.2 2.2 0 3.8',
      'M17.4 9.2a1.8 1.8 0 0 1 3.6 0v6.6a1.8 1.8 0 0 1-3.6 0Z',
      'M17.4 12.5H21',
    ],
  },
  'sched-regular': {
    title: 'Регулярный приём',
    purpose: 'Курс с приёмом в одно и то же время',
    screens: ['course-new', 'course-detail', 'course-drafts', 'member-profile'],
    strokes: [
      circle(12, 12.8, 7.4),
      'M12 8.8V13L14.8 14.8',
      'M3.4 6.4L6.6 3.6',
      'M20.6 6.4L17.4 3.6',
      'M6.6 18.4L4.8 20.6',
      'M17.4 18.4L19.2 20.6',
    ],
    tint: 0,
  },
  'sched-prn': {
    title: 'По необходимости (PRN)',
    label: 'По необходимости',
    purpose: 'Приём по симптомам с контролем суточного лимита',
    screens: ['today', 'course-new', 'course-edit'],
    strokes: [
      'M12 3.5C12.9 8.6 15.4 11.1 20.5 12C15.4 12.9 12.9 15.4 12 20.5C11.1 15.4 8.6 12.9 3.5 12C8.6 11.1 11.1 8.6 12 3.5Z',
    ],
    tint: 0,
  },
  'sched-interval': {
    title: 'Интервал',
    purpose: 'Приём через равное число часов или дней',
    screens: ['course-new', 'course-edit', 'care-event-new'],
    strokes: [
      'M5.8 3.4H18.2',
      'M5.8 20.6H18.2',
      'M7.4 3.4V6.4C7.4 9.2 12 10 12 12S7.4 14.8 7.4 17.6V20.6',
      'M16.6 3.4V6.4C16.6 9.2 12 10 12 12S16.6 14.8 16.6 17.6V20.6',
    ],
    tint: 'M12 12C12 14 16.6 14.8 16.6 17.6V20.6H7.4V17.6C7.4 14.8 12 14 12 12Z',
  },
  'sched-dosage': {
    title: 'Дозировка',
    purpose: 'Доза на один приём, в том числе половина таблетки',
    screens: ['course-new', 'course-edit', 'intake-detail'],
    strokes: ['M10.2 4V20A8 8 0 0 1 10.2 4Z', 'M13.8 4A8 8 0 0 1 13.8 20Z'],
  },
  'sched-course-start': {
    title: 'Начало курса',
    purpose: 'Первый день курса',
    screens: ['course-new', 'course-detail', 'course-edit'],
    strokes: [circle(12, 12, 8.8), 'M10 8.4L15.6 12L10 15.6Z'],
  },
  'sched-course-end': {
    title: 'Завершение курса',
    purpose: 'Последний день курса',
    screens: ['course-new', 'course-detail', 'course-edit'],
    strokes: ['M4.8 3.4V20.8', 'M4.8 4.4H19.6V14H4.8', 'M12.2 4.4V14', 'M4.8 9.2H19.6'],
    tint: 'M12.2 4.4H19.6V9.2H12.2ZM4.8 9.2H12.2V14H4.8Z',
  },
  'sched-repeat': {
    title: 'Циклы с паузой',
    label: 'Повторение',
    purpose: 'Дни приёма и перерыв, сменяющие друг друга',
    screens: ['course-new', 'course-edit', 'medicine-edit'],
    strokes: [
      'M3.8 10.6A8.4 8.4 0 0 1 19 7.4',
      'M19.6 3.2V7.8H15',
      'M20.2 13.4A8.4 8.4 0 0 1 5 16.6',
      'M4.4 20.8V16.2H9',
      'M10.4 10V14M13.6 10V14',
    ],
  },
});
