/*
 * Draws the icons of the 'status' category, which tell how an intake, event or course stands. Most
 * of the glyphs put a mark inside one shared disc, so they differ by the mark and not by the
 * outline. defineGlyphs turns the table into definitions when the module loads.
 */
import { defineGlyphs } from './glyph';
import { circle } from './shapes';

/**
 * Centred on the grid of 24 with radius 8.8, it reaches from 3.2 to 20.8 on both axes. It comes
 * first in the strokes that use it, which is why tint 0 fills it; status-completed uses it only as
 * a tint, behind an open arc of the same radius.
 */
const disc = circle(12, 12, 8.8);

/**
 * The dots of status-overdue and status-attention are the points of their exclamation marks,
 * filled and not stroked. status-cancelled has no tint and so gets no duotoneFills.
 */
export const statusGlyphs = defineGlyphs('status', {
  'status-scheduled': {
    title: 'Запланировано',
    purpose: 'Приём или событие, время которого ещё не пришло',
    screens: ['today', 'intake-detail', 'care-event-detail'],
    strokes: [disc, 'M12 7V12.2L15.4 14.2'],
    tint: 0,
  },
  'status-taken': {
    title: 'Принято',
    purpose: 'Приём отмечен',
    screens: ['today', 'intake-detail', 'history'],
    strokes: [disc, 'M8 12.3L10.9 15.2L16.2 9.2'],
    tint: 0,
  },
  'status-missed': {
    title: 'Пропущено',
    purpose: 'Приём пропущен',
    screens: ['today', 'intake-detail', 'history'],
    strokes: [disc, 'M9 9L15 15M15 9L9 15'],
    tint: 0,
  },
  'status-snoozed': {
    title: 'Отложено',
    purpose: 'Напоминание перенесено на более позднее время',
    screens: ['today', 'intake-detail'],
    strokes: [circle(10.2, 13.8, 7), 'M10.2 10V14L12.6 15.6', 'M16.4 3.2H20.8L16.4 8.4H20.8'],
    tint: 0,
  },
  'status-overdue': {
    title: 'Просрочено',
    purpose: 'Приём задержан или срок годности препарата истёк',
    screens: ['today', 'cabinet', 'medicine-detail'],
    strokes: [
      'M10.1 4.5L3.2 16.9A2.2 2.2 0 0 0 5.1 20.2H18.9A2.2 2.2 0 0 0 20.8 16.9L13.9 4.5A2.2 2.2 0 0 0 10.1 4.5Z',
      'M12 9.2V13.4',
    ],
    tint: 0,
    dots: circle(12, 16.7, 0.95),
  },
  'status-cancelled': {
    title: 'Отменено',
    purpose: 'Приём или событие отменено',
    screens: ['intake-detail', 'history', 'care-event-detail'],
    strokes: [disc, 'M5.8 5.8L18.2 18.2'],
  },
  'status-completed': {
    title: 'Завершено',
    purpose: 'Курс или событие доведено до конца',
    screens: ['course-detail', 'history'],
    strokes: ['M20.6 10.4A8.8 8.8 0 1 1 16 4.2', 'M8 11.4L11.6 15L20.8 5.4'],
    tint: disc,
  },
  'status-attention': {
    title: 'Требуется внимание',
    purpose: 'Что-то ждёт решения: разрешение, запас или приём',
    screens: ['today', 'family', 'profile'],
    strokes: [disc, 'M12 7.4V12.6'],
    tint: 0,
    dots: circle(12, 16.2, 1.05),
  },
});
