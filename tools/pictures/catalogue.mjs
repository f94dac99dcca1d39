// What each icon key shows. The folders are those of the app's picture groups; layers are listed lowest first.
// The emoji come from @lobehub/fluent-emoji-3d; their licence notice ships with the app, in public/NOTICES.txt.
import * as forms from './drawings/forms.mjs';
import * as marks from './drawings/marks.mjs';
import { medal } from './drawings/medals.mjs';
import * as people from './drawings/people.mjs';
import * as things from './drawings/things.mjs';

const emoji = (code, options) => [{ emoji: code, ...options }];
const drawing = (markup, options) => [{ drawing: markup, ...options }];

// The set's pale greys, deep enough for a light ground.
const DEEPER = { lightness: -14, saturation: 1.7 };

// The people and pets that families are made of.
const FATHER = { emoji: '1f468-1f3fb', chestnut: true };
const MOTHER = { emoji: '1f469-1f3fb-200d-1f9b0' };
const BOY = { emoji: '1f466-1f3fb', chestnut: true };
const GIRL = { emoji: '1f467-1f3fd' };
const GRANDFATHER = { emoji: '1f474-1f3fb' };
const GRANDMOTHER = { emoji: '1f475-1f3fb' };
const ADULT = { emoji: '1f9d1-1f3fb', chestnut: true };
const CAT = { emoji: '1f431' };
const DOG = { emoji: '1f436' };

/** Each member stands in front of those before it, parted from them by a thin gap. */
const group = (...members) =>
  members.map(([who, x, y, size], index) => ({ ...who, at: [x, y, size], gap: index > 0 ? 6 : 0 }));
const parents = [
  [FATHER, 0, 4, 144],
  [MOTHER, 112, 4, 144],
];
const badge = (markup, at = [138, 138, 118]) => ({ drawing: markup, at, gap: 8 });
const portrait = (who, top, bottom, radius) => [
  { drawing: people.ground(top, bottom, radius) },
  { ...who, at: [30, 38, 196] },
];
const award = (field, inner) => [{ drawing: medal(field) }, { at: [68, 48, 120], ...inner }];

export const pictures = {
  // Not drawn by the app itself: the packaging takes them.
  launcher: {
    icon: drawing(things.brandTile),
    'adaptive-foreground': drawing(things.launcherHeart),
    'adaptive-monochrome': drawing(things.launcherShape),
    'notification-icon': drawing(things.statusBarHeart),
  },
  '01-navigation': {
    'nav-family': group([FATHER, 0, 16, 136], [MOTHER, 120, 16, 136], [BOY, 66, 122, 124]),
    'nav-history': drawing(marks.historyClock),
    'nav-home': emoji('1f3e0'),
    'nav-medications': [{ emoji: '1f9f0' }, { drawing: things.cabinetCross }],
    'nav-notifications': emoji('1f514'),
    'nav-profile': drawing(people.bust),
    'nav-schedule': [{ emoji: '1f4c5', at: [0, 0, 220] }, badge(marks.plannedClock, [112, 112, 144])],
    'nav-settings': emoji('2699-fe0f', { tone: DEEPER }),
    'nav-statistics': emoji('1f4ca'),
  },
  '02-medication-forms': {
    'form-capsule': emoji('1f48a'),
    'form-consumable': drawing(forms.consumable),
    'form-cream': drawing(forms.cream),
    'form-drops': drawing(forms.drops),
    'form-gel': emoji('1f9f4', { tone: { hue: 200, saturation: 1.5 } }),
    'form-inhaler': drawing(forms.inhaler),
    'form-injection': emoji('1f489'),
    'form-ointment': drawing(forms.ointment),
    'form-patch': emoji('1fa79'),
    'form-powder': drawing(forms.powder),
    'form-solution': drawing(forms.solution),
    'form-spray': drawing(forms.spray),
    'form-suppository': [{ drawing: forms.farSuppository }, { drawing: forms.nearSuppository, gap: 6 }],
    'form-syrup': drawing(forms.syrup),
    'form-tablet': [{ drawing: forms.farTablet }, { drawing: forms.nearTablet, gap: 6 }],
    'form-vitamins': drawing(forms.vitamins),
  },
  '03-schedule-and-courses': {
    'sched-course-end': drawing(marks.finishFlag),
    'sched-interval': emoji('23f3'),
    'sched-prn': [
      { emoji: '1faf4', at: [0, 56, 200] },
      { emoji: '1f48a', at: [104, 0, 128], gap: 7 },
    ],
    'sched-regular': emoji('23f0'),
    'sched-repeat': drawing(marks.cycleArrows),
  },
  '04-intake-statuses': {
    'status-attention': drawing(marks.attentionDisc),
    'status-missed': drawing(marks.crossDisc),
    'status-overdue': emoji('26a0-fe0f'),
    'status-scheduled': drawing(marks.plannedClock),
    'status-snoozed': emoji('1f4a4'),
    'status-taken': drawing(marks.tickDisc),
  },
  '05-family-pets-and-care': {
    'fam-access': [
      { ...ADULT, at: [0, 0, 214] },
      { emoji: '1f511', at: [110, 110, 146], gap: 8 },
    ],
    'fam-add-member': [{ ...ADULT, at: [0, 0, 214] }, badge(marks.plusBadge)],
    'fam-adult': [MOTHER],
    'fam-care-event': emoji('1fa7a', { tone: { lightness: 16 } }),
    'fam-child': [BOY],
    'fam-grandfather': [GRANDFATHER],
    'fam-grandmother': [GRANDMOTHER],
    'fam-group': group([FATHER, 0, 40, 150], [MOTHER, 106, 40, 150], [{ emoji: '2764-fe0f' }, 88, 150, 80]),
    'fam-group-one-child': group(...parents, [BOY, 62, 116, 132]),
    'fam-group-one-child-cat': group(...parents, [BOY, 4, 122, 126], [CAT, 126, 126, 126]),
    'fam-group-one-child-dog': group(...parents, [BOY, 4, 122, 126], [DOG, 126, 126, 126]),
    'fam-group-one-child-two-pets': group(
      ...parents,
      [CAT, 0, 146, 108],
      [DOG, 148, 146, 108],
      [BOY, 74, 112, 108],
    ),
    'fam-group-two-children': group(...parents, [BOY, 4, 122, 126], [GIRL, 126, 122, 126]),
    'fam-group-two-children-one-pet': group(
      ...parents,
      [BOY, 0, 112, 112],
      [GIRL, 144, 112, 112],
      [DOG, 76, 152, 104],
    ),
    'fam-group-two-children-two-pets': group(
      [FATHER, 12, 0, 124],
      [MOTHER, 122, 0, 124],
      [BOY, 36, 92, 100],
      [GIRL, 124, 92, 100],
      [CAT, 0, 156, 100],
      [DOG, 156, 156, 100],
    ),
    'fam-invite': emoji('1f48c'),
    'fam-member': [ADULT],
    'fam-pet': drawing(people.paw),
    'fam-pet-bird': emoji('1f99c'),
    'fam-pet-cat': [CAT],
    'fam-pet-dog': [DOG],
    'fam-pet-ferret': drawing(people.ferret),
    'fam-pet-fish': emoji('1f420'),
    'fam-pet-guinea-pig': drawing(people.guineaPig),
    'fam-pet-hamster': emoji('1f439'),
    'fam-pet-lizard': emoji('1f98e'),
    'fam-pet-rabbit': emoji('1f430'),
    'fam-pet-rat': emoji('1f401'),
    'fam-pet-turtle': emoji('1f422'),
    'fam-senior': emoji('1f9d3-1f3fb'),
    'prototype-pet-care': [{ drawing: people.paw, at: [0, 0, 214] }, badge(marks.crossBadge)],
  },
  '06-actions-and-controls': {
    'sys-add': drawing(marks.plus),
    'sys-back': drawing(marks.backArrow),
    'sys-calendar': emoji('1f4c5'),
    'sys-camera': emoji('1f4f7'),
    'sys-cancel': drawing(marks.undoTile),
    'sys-close': drawing(marks.closeCross),
    'sys-confirm': drawing(marks.tickTile),
    'sys-delete': drawing(things.bin),
    'sys-edit': emoji('270f-fe0f'),
    'sys-filter': drawing(marks.funnel),
    'sys-photo': emoji('1f5bc-fe0f'),
    'sys-save': emoji('1f4be'),
    'sys-search': emoji('1f50d'),
    'sys-share': emoji('1f4e4'),
  },
  '07-system-tools': {
    'sys-chevron-right': drawing(marks.chevronRight),
    'sys-fridge': drawing(things.fridge),
    'sys-heart-pulse': drawing(things.heartPulse),
    'sys-help': drawing(marks.helpDisc),
    'sys-moon': emoji('1f319'),
    'sys-offline': [{ drawing: things.cloud }, { drawing: marks.slash, gap: 8 }],
    'sys-ota': emoji('1f4f2'),
    'sys-passkey': emoji('1f511'),
    'sys-report': drawing(things.clipboardPulse),
    'sys-scan-code': drawing(things.barcodeScan),
    'sys-security': emoji('1f6e1-fe0f'),
    'sys-shopping': emoji('1f6d2'),
    'sys-sun': emoji('2600-fe0f'),
    'sys-sync': emoji('1f504'),
    'sys-weight': drawing(things.bathroomScale),
  },
  '08-prototype-and-site-tools': {
    archive: emoji('1f5c3-fe0f', { lifted: true }),
    auto_awesome: emoji('2728'),
    download: emoji('1f4e5'),
    flashlight_on: emoji('1f526'),
    inventory_2: emoji('1f4e6'),
    qr_code_scanner: drawing(things.qrScan),
  },
  '09-access-events-and-states': {
    badge: emoji('1faaa'),
    description: drawing(things.page),
    local_hospital: emoji('1f3e5'),
    lock: emoji('1f512'),
    logout: [
      { emoji: '1f6aa', at: [0, 8, 240] },
      { drawing: things.outArrow, at: [112, 66, 144], gap: 8 },
    ],
    pest_control: [{ drawing: marks.banRing }, { emoji: '1fab2', at: [40, 40, 176], gap: 7 }],
    restore: drawing(marks.restoreArrow),
    schedule: drawing(marks.plainClock),
    verified: drawing(marks.verifiedBadge),
  },
  '10-brand-and-platforms': {
    'app-icon': drawing(things.brandTile),
  },
  '11-fallback-avatars': {
    fallback_viza: portrait({ emoji: '1f469-1f3fb', chestnut: true }, '#ffe3c2', '#ffb7a8'),
    fallback_barsik: portrait({ emoji: '1f63a' }, '#d3f4ee', '#8fd6d6'),
    fallback_mama: portrait(MOTHER, '#e6e0ff', '#b9b6f5'),
    fallback_misha: portrait(BOY, '#d6ecff', '#9cc9f7'),
    fallback_person: portrait(ADULT, '#e3ecf3', '#b5c7d8'),
    fallback_pet: portrait({ drawing: people.paw }, '#fff0d6', '#ffd3b0', 128),
  },
  '12-missing-and-gamification': {
    'ach-cabinet-assembled': award('teal', { emoji: '1f9f0' }),
    'ach-family-access': award('violet', { emoji: '1f91d' }),
    'ach-first-report': award('green', { drawing: things.clipboardPulse }),
    'care-deworming': [{ drawing: marks.banRing }, { drawing: people.worm, at: [28, 26, 204], gap: 7 }],
    'care-lab-test': emoji('1f9ea'),
    'fam-pet-cat-happy': portrait({ emoji: '1f638' }, '#d3f4ee', '#8fd6d6'),
    'fam-pet-dog-happy': [DOG, { drawing: people.laughingDogEyes }],
    'fam-role-helper': emoji('1f91d'),
    'fam-role-organizer': emoji('1f451'),
    flashlight_off: [
      { emoji: '1f526', tone: { saturation: 0.15 } },
      { drawing: marks.slash, flip: true, gap: 8 },
    ],
    'nav-achievements': emoji('1f3c6'),
    'sys-chevron-left-glyph': drawing(marks.chevronLeft),
    'sys-chevron-right-glyph': drawing(marks.chevronRight),
    'sys-eye': drawing(things.eye),
    'sys-eye-off': [{ drawing: things.eye }, { drawing: marks.slash, gap: 8 }],
    'sys-language': emoji('1f310'),
    'sys-reduce-motion': drawing(things.pausedBall),
    'sys-sound-off': [
      { emoji: '1f508', tone: DEEPER, at: [20, 0, 256 - 20] },
      { drawing: marks.slash, gap: 8 },
    ],
    'sys-storage-dark-dry': [
      { emoji: '2602-fe0f', lifted: true, at: [0, 28, 228] },
      { emoji: '2600-fe0f', at: [140, 0, 116], gap: 6 },
    ],
    'sys-theme-auto': drawing(things.halfDayHalfNight),
  },
};
