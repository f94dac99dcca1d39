/*
 * Draws the icons of the 'navigation' category as one table of path strings and turns it into icon
 * definitions. The table is evaluated once, when the module loads: box and circle run first and
 * give path data that sits among the handwritten strokes. defineGlyphs then makes one definition
 * per entry, taking the id from the key and the category from its first argument. The definitions
 * keep the order in which the entries are written, so moving an entry moves it in the exported
 * array too.
 */
import { defineGlyphs } from './glyph';
import { box, circle } from './shapes';

/**
 * A numeric tint counts strokes from 0: in nav-schedule, 4 is the small clock circle, the fifth
 * stroke. Inserting or reordering strokes before the tinted one therefore means changing the
 * number as well, as nothing checks it. A tint of 0 counts as set. Other entries carry a path of
 * their own because no single stroke encloses the wanted area: nav-home fills only the part below
 * its line at y 9.5, nav-history closes its open arc into a full circle, and nav-statistics fills
 * three bars with one path.
 */
export const navigationGlyphs = defineGlyphs('navigation', {
  'nav-home': {
    title: 'Главная / Сегодня',
    label: 'Сегодня',
    purpose: 'Корневая вкладка: лента дня и ближайший приём',
    screens: ['today', 'intake-detail'],
    strokes: [box(4, 4.5, 16, 16, 3), 'M8 2.8V6.2', 'M16 2.8V6.2', 'M4 9.5H20'],
    tint: 'M4 9.5H20V17.5a3 3 0 0 1-3 3H7a3 3 0 0 1-3-3Z',
    dots: circle(12, 14.8, 2.1),
  },
  'nav-schedule': {
    title: 'Расписание',
    purpose: 'Расписание приёмов и календарь курсов',
    screens: ['today', 'calendar-integrations', 'profile'],
    strokes: [
      'M20 9.5V7.5a3 3 0 0 0-3-3H7a3 3 0 0 0-3 3V17.5a3 3 0 0 0 3 3H9.6',
      'M8 2.8V6.2',
      'M16 2.8V6.2',
      'M4 9.5H20',
      circle(16.4, 16.4, 4.6),
      'M16.4 14.3V16.6L17.9 17.5',
    ],
    tint: 4,
  },
  'nav-medications': {
    title: 'Аптечка',
    purpose: 'Вкладка домашней аптечки: запасы и сроки годности',
    screens: ['cabinet', 'medicine-detail', 'medicine-edit'],
    strokes: [
      box(3.2, 7.5, 17.6, 12.8, 3),
      'M8.5 7.5V6a2.2 2.2 0 0 1 2.2-2.2h2.6A2.2 2.2 0 0 1 15.5 6v1.5',
      'M12 11.1v5.6',
      'M9.2 13.9h5.6',
    ],
    tint: 0,
  },
  'nav-family': {
    title: 'Семья',
    purpose: 'Вкладка семьи: близкие, питомцы и доступ',
    screens: ['family', 'member-profile', 'pet-profile'],
    strokes: [
      circle(7.2, 7, 2.8),
      circle(16.8, 7, 2.8),
      'M2.8 17.2c0-3 1.7-4.8 4.6-4.8',
      'M21.2 17.2c0-3-1.7-4.8-4.6-4.8',
      circle(12, 13.2, 2.1),
      'M7.8 20.8c.2-2.5 1.8-3.9 4.2-3.9s4 1.4 4.2 3.9Z',
    ],
    tint: 5,
  },
  'nav-history': {
    title: 'История',
    purpose: 'Журнал приёмов и дневник самочувствия',
    screens: ['history', 'profile'],
    strokes: ['M4.3 8.6a8.5 8.5 0 1 1-.6 5', 'M4 4.2V8.8H8.6', 'M12 7.4V12.2L15.2 14.1'],
    tint: circle(12, 12, 8.5),
  },
  'nav-statistics': {
    title: 'Статистика',
    purpose: 'Регулярность приёмов и динамика показателей',
    screens: ['history', 'pet-weight', 'doctor-report'],
    strokes: [
      'M3.2 20.5H20.8',
      'M5.2 20.5V13.2h3.6V20.5',
      'M10.2 20.5V8.6h3.6V20.5',
      'M15.2 20.5V3.8h3.6V20.5',
    ],
    tint: 'M5.2 13.2H8.8V20.5H5.2ZM10.2 8.6H13.8V20.5H10.2ZM15.2 3.8H18.8V20.5H15.2Z',
  },
  'nav-profile': {
    title: 'Профиль',
    purpose: 'Вкладка профиля: аккаунт и настройки приложения',
    screens: ['profile', 'profile-security'],
    strokes: [circle(12, 12, 8.8), circle(12, 9.8, 3), 'M6.3 18.6c1-2.5 3-3.8 5.7-3.8s4.7 1.3 5.7 3.8'],
    tint: 0,
  },
  'nav-settings': {
    title: 'Настройки',
    purpose: 'Настройки приложения и напоминаний',
    screens: ['profile', 'profile-reminders', 'family'],
    strokes: [
      'M10.16 5.35L10.48 3.13A9 9 0 0 1 13.52 3.13L13.84 5.35A6.9 6.9 0 0 1 15.4 6L17.2 4.65A9 9 0 0 1 19.35 6.8L18 8.6A6.9 6.9 0 0 1 18.65 10.16L20.87 10.48A9 9 0 0 1 20.87 13.52L18.65 13.84A6.9 6.9 0 0 1 18 15.4L19.35 17.2A9 9 0 0 1 17.2 19.35L15.4 18A6.9 6.9 0 0 1 13.84 18.65L13.52 20.87A9 9 0 0 1 10.48 20.87L10.16 18.65A6.9 6.9 0 0 1 8.6 18L6.8 19.35A9 9 0 0 1 4.65 17.2L6 15.4A6.9 6.9 0 0 1 5.35 13.84L3.13 13.52A9 9 0 0 1 3.13 10.48L5.35 10.16A6.9 6.9 0 0 1 6 8.6L4.65 6.8A9 9 0 0 1 6.8 4.65L8.6 6A6.9 6.9 0 0 1 10.16 5.35Z',
      circle(12, 12, 3),
    ],
    tint: 0,
  },
  'nav-notifications': {
    title: 'Уведомления',
    purpose: 'Центр уведомлений и напоминания о приёмах',
    screens: ['today', 'profile-reminders'],
    strokes: [
      'M6 10.2a6 6 0 0 1 12 0c0 4.1 1.9 6.3 1.9 6.3H4.1S6 14.3 6 10.2Z',
      'M9.8 19.6a2.4 2.4 0 0 0 4.4 0',
      'M12 2.6V4.2',
    ],
    tint: 0,
  },
});
