/*
 * Ties icon keys to their bundled PNG pictures and looks a picture up by key. Each picture is
 * imported by a fixed path, because the bundler has to see the path in the source to pack the
 * file. The imports fill KALVIO_PNG_ASSETS, whose keys are the file names without the extension;
 * from it a Map is built once at load, and getKalvioPngAsset reads that Map after asking SHOWN_BY
 * for a replacement key. A new picture needs both an import and an entry in the table, and the
 * lookup then finds it with no further step.
 */
import type { ImageSourcePropType } from 'react-native';
import navFamily from '../../../assets/icons-3d/01-navigation/nav-family.png';
import navHistory from '../../../assets/icons-3d/01-navigation/nav-history.png';
import navHome from '../../../assets/icons-3d/01-navigation/nav-home.png';
import navMedications from '../../../assets/icons-3d/01-navigation/nav-medications.png';
import navNotifications from '../../../assets/icons-3d/01-navigation/nav-notifications.png';
import navProfile from '../../../assets/icons-3d/01-navigation/nav-profile.png';
import navSchedule from '../../../assets/icons-3d/01-navigation/nav-schedule.png';
import navSettings from '../../../assets/icons-3d/01-navigation/nav-settings.png';
import navStatistics from '../../../assets/icons-3d/01-navigation/nav-statistics.png';
import formCapsule from '../../../assets/icons-3d/02-medication-forms/form-capsule.png';
import formConsumable from '../../../assets/icons-3d/02-medication-forms/form-consumable.png';
import formCream from '../../../assets/icons-3d/02-medication-forms/form-cream.png';
import formDrops from '../../../assets/icons-3d/02-medication-forms/form-drops.png';
import formGel from '../../../assets/icons-3d/02-medication-forms/form-gel.png';
import formInhaler from '../../../assets/icons-3d/02-medication-forms/form-inhaler.png';
import formInjection from '../../../assets/icons-3d/02-medication-forms/form-injection.png';
import formOintment from '../../../assets/icons-3d/02-medication-forms/form-ointment.png';
import formPatch from '../../../assets/icons-3d/02-medication-forms/form-patch.png';
import formPowder from '../../../assets/icons-3d/02-medication-forms/form-powder.png';
import formSolution from '../../../assets/icons-3d/02-medication-forms/form-solution.png';
import formSpray from '../../../assets/icons-3d/02-medication-forms/form-spray.png';
import formSuppository from '../../../assets/icons-3d/02-medication-forms/form-suppository.png';
import formSyrup from '../../../assets/icons-3d/02-medication-forms/form-syrup.png';
import formTablet from '../../../assets/icons-3d/02-medication-forms/form-tablet.png';
import formVitamins from '../../../assets/icons-3d/02-medication-forms/form-vitamins.png';
import schedCourseEnd from '../../../assets/icons-3d/03-schedule-and-courses/sched-course-end.png';
import schedInterval from '../../../assets/icons-3d/03-schedule-and-courses/sched-interval.png';
import schedPrn from '../../../assets/icons-3d/03-schedule-and-courses/sched-prn.png';
import schedRegular from '../../../assets/icons-3d/03-schedule-and-courses/sched-regular.png';
import schedRepeat from '../../../assets/icons-3d/03-schedule-and-courses/sched-repeat.png';
import statusAttention from '../../../assets/icons-3d/04-intake-statuses/status-attention.png';
import statusMissed from '../../../assets/icons-3d/04-intake-statuses/status-missed.png';
import statusOverdue from '../../../assets/icons-3d/04-intake-statuses/status-overdue.png';
import statusScheduled from '../../../assets/icons-3d/04-intake-statuses/status-scheduled.png';
import statusSnoozed from '../../../assets/icons-3d/04-intake-statuses/status-snoozed.png';
import statusTaken from '../../../assets/icons-3d/04-intake-statuses/status-taken.png';
import famAccess from '../../../assets/icons-3d/05-family-pets-and-care/fam-access.png';
import famAddMember from '../../../assets/icons-3d/05-family-pets-and-care/fam-add-member.png';
import famAdult from '../../../assets/icons-3d/05-family-pets-and-care/fam-adult.png';
import famCareEvent from '../../../assets/icons-3d/05-family-pets-and-care/fam-care-event.png';
import famChild from '../../../assets/icons-3d/05-family-pets-and-care/fam-child.png';
import famGrandfather from '../../../assets/icons-3d/05-family-pets-and-care/fam-grandfather.png';
import famGrandmother from '../../../assets/icons-3d/05-family-pets-and-care/fam-grandmother.png';
import famGroup from '../../../assets/icons-3d/05-family-pets-and-care/fam-group.png';
import famGroupOneChild from '../../../assets/icons-3d/05-family-pets-and-care/fam-group-one-child.png';
import famGroupOneChildCat from '../../../assets/icons-3d/05-family-pets-and-care/fam-group-one-child-cat.png';
import famGroupOneChildDog from '../../../assets/icons-3d/05-family-pets-and-care/fam-group-one-child-dog.png';
import famGroupOneChildTwoPets from '../../../assets/icons-3d/05-family-pets-and-care/fam-group-one-child-two-pets.png';
import famGroupTwoChildren from '../../../assets/icons-3d/05-family-pets-and-care/fam-group-two-children.png';
import famGroupTwoChildrenOnePet from '../../../assets/icons-3d/05-family-pets-and-care/fam-group-two-children-one-pet.png';
import famGroupTwoChildrenTwoPets from '../../../assets/icons-3d/05-family-pets-and-care/fam-group-two-children-two-pets.png';
import famInvite from '../../../assets/icons-3d/05-family-pets-and-care/fam-invite.png';
import famMember from '../../../assets/icons-3d/05-family-pets-and-care/fam-member.png';
import famPet from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet.png';
import famPetBird from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-bird.png';
import famPetCat from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-cat.png';
import famPetDog from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-dog.png';
import famPetFerret from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-ferret.png';
import famPetFish from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-fish.png';
import famPetGuineaPig from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-guinea-pig.png';
import famPetHamster from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-hamster.png';
import famPetLizard from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-lizard.png';
import famPetRabbit from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-rabbit.png';
import famPetRat from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-rat.png';
import famPetTurtle from '../../../assets/icons-3d/05-family-pets-and-care/fam-pet-turtle.png';
import famSenior from '../../../assets/icons-3d/05-family-pets-and-care/fam-senior.png';
import prototypePetCare from '../../../assets/icons-3d/05-family-pets-and-care/prototype-pet-care.png';
import sysAdd from '../../../assets/icons-3d/06-actions-and-controls/sys-add.png';
import sysBack from '../../../assets/icons-3d/06-actions-and-controls/sys-back.png';
import sysCalendar from '../../../assets/icons-3d/06-actions-and-controls/sys-calendar.png';
import sysCamera from '../../../assets/icons-3d/06-actions-and-controls/sys-camera.png';
import sysCancel from '../../../assets/icons-3d/06-actions-and-controls/sys-cancel.png';
import sysClose from '../../../assets/icons-3d/06-actions-and-controls/sys-close.png';
import sysConfirm from '../../../assets/icons-3d/06-actions-and-controls/sys-confirm.png';
import sysDelete from '../../../assets/icons-3d/06-actions-and-controls/sys-delete.png';
import sysEdit from '../../../assets/icons-3d/06-actions-and-controls/sys-edit.png';
import sysFilter from '../../../assets/icons-3d/06-actions-and-controls/sys-filter.png';
import sysPhoto from '../../../assets/icons-3d/06-actions-and-controls/sys-photo.png';
import sysSave from '../../../assets/icons-3d/06-actions-and-controls/sys-save.png';
import sysSearch from '../../../assets/icons-3d/06-actions-and-controls/sys-search.png';
import sysShare from '../../../assets/icons-3d/06-actions-and-controls/sys-share.png';
import sysChevronRight from '../../../assets/icons-3d/07-system-tools/sys-chevron-right.png';
import sysFridge from '../../../assets/icons-3d/07-system-tools/sys-fridge.png';
import sysHeartPulse from '../../../assets/icons-3d/07-system-tools/sys-heart-pulse.png';
import sysHelp from '../../../assets/icons-3d/07-system-tools/sys-help.png';
import sysMoon from '../../../assets/icons-3d/07-system-tools/sys-moon.png';
import sysOffline from '../../../assets/icons-3d/07-system-tools/sys-offline.png';
import sysOta from '../../../assets/icons-3d/07-system-tools/sys-ota.png';
import sysPasskey from '../../../assets/icons-3d/07-system-tools/sys-passkey.png';
import sysReport from '../../../assets/icons-3d/07-system-tools/sys-report.png';
import sysScanCode from '../../../assets/icons-3d/07-system-tools/sys-scan-code.png';
import sysSecurity from '../../../assets/icons-3d/07-system-tools/sys-security.png';
import sysShopping from '../../../assets/icons-3d/07-system-tools/sys-shopping.png';
import sysSun from '../../../assets/icons-3d/07-system-tools/sys-sun.png';
import sysSync from '../../../assets/icons-3d/07-system-tools/sys-sync.png';
import sysWeight from '../../../assets/icons-3d/07-system-tools/sys-weight.png';
import archive from '../../../assets/icons-3d/08-prototype-and-site-tools/archive.png';
import autoAwesome from '../../../assets/icons-3d/08-prototype-and-site-tools/auto_awesome.png';
import download from '../../../assets/icons-3d/08-prototype-and-site-tools/download.png';
import flashlightOn from '../../../assets/icons-3d/08-prototype-and-site-tools/flashlight_on.png';
import inventory2 from '../../../assets/icons-3d/08-prototype-and-site-tools/inventory_2.png';
import qrCodeScanner from '../../../assets/icons-3d/08-prototype-and-site-tools/qr_code_scanner.png';
import badge from '../../../assets/icons-3d/09-access-events-and-states/badge.png';
import description from '../../../assets/icons-3d/09-access-events-and-states/description.png';
import localHospital from '../../../assets/icons-3d/09-access-events-and-states/local_hospital.png';
import lock from '../../../assets/icons-3d/09-access-events-and-states/lock.png';
import logout from '../../../assets/icons-3d/09-access-events-and-states/logout.png';
import pestControl from '../../../assets/icons-3d/09-access-events-and-states/pest_control.png';
import restore from '../../../assets/icons-3d/09-access-events-and-states/restore.png';
import schedule from '../../../assets/icons-3d/09-access-events-and-states/schedule.png';
import verified from '../../../assets/icons-3d/09-access-events-and-states/verified.png';
import appIcon from '../../../assets/icons-3d/10-brand-and-platforms/app-icon.png';
import fallbackBarsik from '../../../assets/icons-3d/11-fallback-avatars/fallback_barsik.png';
import fallbackMama from '../../../assets/icons-3d/11-fallback-avatars/fallback_mama.png';
import fallbackMisha from '../../../assets/icons-3d/11-fallback-avatars/fallback_misha.png';
import fallbackPerson from '../../../assets/icons-3d/11-fallback-avatars/fallback_person.png';
import fallbackPet from '../../../assets/icons-3d/11-fallback-avatars/fallback_pet.png';
import fallbackViza from '../../../assets/icons-3d/11-fallback-avatars/fallback_viza.png';
import achCabinetAssembled from '../../../assets/icons-3d/12-missing-and-gamification/ach-cabinet-assembled.png';
import achFamilyAccess from '../../../assets/icons-3d/12-missing-and-gamification/ach-family-access.png';
import achFirstReport from '../../../assets/icons-3d/12-missing-and-gamification/ach-first-report.png';
import careDeworming from '../../../assets/icons-3d/12-missing-and-gamification/care-deworming.png';
import careLabTest from '../../../assets/icons-3d/12-missing-and-gamification/care-lab-test.png';
import famPetCatHappy from '../../../assets/icons-3d/12-missing-and-gamification/fam-pet-cat-happy.png';
import famPetDogHappy from '../../../assets/icons-3d/12-missing-and-gamification/fam-pet-dog-happy.png';
import famRoleHelper from '../../../assets/icons-3d/12-missing-and-gamification/fam-role-helper.png';
import famRoleOrganizer from '../../../assets/icons-3d/12-missing-and-gamification/fam-role-organizer.png';
import flashlightOff from '../../../assets/icons-3d/12-missing-and-gamification/flashlight_off.png';
import navAchievements from '../../../assets/icons-3d/12-missing-and-gamification/nav-achievements.png';
import sysChevronLeftGlyph from '../../../assets/icons-3d/12-missing-and-gamification/sys-chevron-left-glyph.png';
import sysChevronRightGlyph from '../../../assets/icons-3d/12-missing-and-gamification/sys-chevron-right-glyph.png';
import sysEye from '../../../assets/icons-3d/12-missing-and-gamification/sys-eye.png';
import sysEyeOff from '../../../assets/icons-3d/12-missing-and-gamification/sys-eye-off.png';
import sysLanguage from '../../../assets/icons-3d/12-missing-and-gamification/sys-language.png';
import sysReduceMotion from '../../../assets/icons-3d/12-missing-and-gamification/sys-reduce-motion.png';
import sysSoundOff from '../../../assets/icons-3d/12-missing-and-gamification/sys-sound-off.png';
import sysStorageDarkDry from '../../../assets/icons-3d/12-missing-and-gamification/sys-storage-dark-dry.png';
import sysThemeAuto from '../../../assets/icons-3d/12-missing-and-gamification/sys-theme-auto.png';

/** The picture of each icon key that has one. tools/pictures draws them. */
export const KALVIO_PNG_ASSETS = {
  'nav-family': navFamily,
  'nav-history': navHistory,
  'nav-home': navHome,
  'nav-medications': navMedications,
  'nav-notifications': navNotifications,
  'nav-profile': navProfile,
  'nav-schedule': navSchedule,
  'nav-settings': navSettings,
  'nav-statistics': navStatistics,

  'form-capsule': formCapsule,
  'form-consumable': formConsumable,
  'form-cream': formCream,
  'form-drops': formDrops,
  'form-gel': formGel,
  'form-inhaler': formInhaler,
  'form-injection': formInjection,
  'form-ointment': formOintment,
  'form-patch': formPatch,
  'form-powder': formPowder,
  'form-solution': formSolution,
  'form-spray': formSpray,
  'form-suppository': formSuppository,
  'form-syrup': formSyrup,
  'form-tablet': formTablet,
  'form-vitamins': formVitamins,

  'sched-course-end': schedCourseEnd,
  'sched-interval': schedInterval,
  'sched-prn': schedPrn,
  'sched-regular': schedRegular,
  'sched-repeat': schedRepeat,

  'status-attention': statusAttention,
  'status-missed': statusMissed,
  'status-overdue': statusOverdue,
  'status-scheduled': statusScheduled,
  'status-snoozed': statusSnoozed,
  'status-taken': statusTaken,

  'fam-access': famAccess,
  'fam-add-member': famAddMember,
  'fam-adult': famAdult,
  'fam-care-event': famCareEvent,
  'fam-child': famChild,
  'fam-grandfather': famGrandfather,
  'fam-grandmother': famGrandmother,
  'fam-group': famGroup,
  'fam-group-one-child': famGroupOneChild,
  'fam-group-one-child-cat': famGroupOneChildCat,
  'fam-group-one-child-dog': famGroupOneChildDog,
  'fam-group-one-child-two-pets': famGroupOneChildTwoPets,
  'fam-group-two-children': famGroupTwoChildren,
  'fam-group-two-children-one-pet': famGroupTwoChildrenOnePet,
  'fam-group-two-children-two-pets': famGroupTwoChildrenTwoPets,
  'fam-invite': famInvite,
  'fam-member': famMember,
  'fam-pet': famPet,
  'fam-pet-bird': famPetBird,
  'fam-pet-cat': famPetCat,
  'fam-pet-dog': famPetDog,
  'fam-pet-ferret': famPetFerret,
  'fam-pet-fish': famPetFish,
  'fam-pet-guinea-pig': famPetGuineaPig,
  'fam-pet-hamster': famPetHamster,
  'fam-pet-lizard': famPetLizard,
  'fam-pet-rabbit': famPetRabbit,
  'fam-pet-rat': famPetRat,
  'fam-pet-turtle': famPetTurtle,
  'fam-senior': famSenior,
  'prototype-pet-care': prototypePetCare,

  'sys-add': sysAdd,
  'sys-back': sysBack,
  'sys-calendar': sysCalendar,
  'sys-camera': sysCamera,
  'sys-cancel': sysCancel,
  'sys-close': sysClose,
  'sys-confirm': sysConfirm,
  'sys-delete': sysDelete,
  'sys-edit': sysEdit,
  'sys-filter': sysFilter,
  'sys-photo': sysPhoto,
  'sys-save': sysSave,
  'sys-search': sysSearch,
  'sys-share': sysShare,

  'sys-chevron-right': sysChevronRight,
  'sys-fridge': sysFridge,
  'sys-heart-pulse': sysHeartPulse,
  'sys-help': sysHelp,
  'sys-moon': sysMoon,
  'sys-offline': sysOffline,
  'sys-ota': sysOta,
  'sys-passkey': sysPasskey,
  'sys-report': sysReport,
  'sys-scan-code': sysScanCode,
  'sys-security': sysSecurity,
  'sys-shopping': sysShopping,
  'sys-sun': sysSun,
  'sys-sync': sysSync,
  'sys-weight': sysWeight,

  archive,
  auto_awesome: autoAwesome,
  download,
  flashlight_on: flashlightOn,
  inventory_2: inventory2,
  qr_code_scanner: qrCodeScanner,

  badge,
  description,
  local_hospital: localHospital,
  lock,
  logout,
  pest_control: pestControl,
  restore,
  schedule,
  verified,

  'app-icon': appIcon,

  fallback_viza: fallbackViza,
  fallback_barsik: fallbackBarsik,
  fallback_mama: fallbackMama,
  fallback_misha: fallbackMisha,
  fallback_person: fallbackPerson,
  fallback_pet: fallbackPet,

  'ach-cabinet-assembled': achCabinetAssembled,
  'ach-family-access': achFamilyAccess,
  'ach-first-report': achFirstReport,
  'care-deworming': careDeworming,
  'care-lab-test': careLabTest,
  'fam-pet-cat-happy': famPetCatHappy,
  'fam-pet-dog-happy': famPetDogHappy,
  'fam-role-helper': famRoleHelper,
  'fam-role-organizer': famRoleOrganizer,
  flashlight_off: flashlightOff,
  'nav-achievements': navAchievements,
  'sys-chevron-left-glyph': sysChevronLeftGlyph,
  'sys-chevron-right-glyph': sysChevronRightGlyph,
  'sys-eye': sysEye,
  'sys-eye-off': sysEyeOff,
  'sys-language': sysLanguage,
  'sys-reduce-motion': sysReduceMotion,
  'sys-sound-off': sysSoundOff,
  'sys-storage-dark-dry': sysStorageDarkDry,
  'sys-theme-auto': sysThemeAuto,
} satisfies Record<string, ImageSourcePropType>;

// Keys also come out of stored families: a map knows no "constructor".
const pictures = new Map<string | undefined, ImageSourcePropType>(Object.entries(KALVIO_PNG_ASSETS));

// The chevrons have a picture of their own under another key.
const SHOWN_BY: Partial<Record<string, string>> = {
  'sys-chevron-right': 'sys-chevron-right-glyph',
  'sys-chevron-left': 'sys-chevron-left-glyph',
};

/**
 * Takes any string, as keys may come from stored data, and answers null for a key without a
 * picture instead of throwing, so the caller has to have something else to show. That is a normal
 * case: 'sched-morning' has a glyph but no picture. The redirect applies only here:
 * KALVIO_PNG_ASSETS['sys-chevron-right'] read directly still gives the picture filed under that
 * very key, while this function gives the one of 'sys-chevron-right-glyph'. 'sys-chevron-left' has
 * no entry of its own in the table and gets its picture through the redirect alone.
 */
export function getKalvioPngAsset(key: string): ImageSourcePropType | null {
  // The replacement key is tried first; the other way round, 'sys-chevron-right' would find its
  // own entry and never reach the glyph picture. For 'nav-home', SHOWN_BY gives undefined, the Map
  // holds nothing under undefined, and the second lookup finds the picture; this is why the Map's
  // key type admits undefined. For 'constructor', the plain object SHOWN_BY gives an inherited
  // function, which is no key of the Map either, so both lookups miss and the result is null. The
  // ?? operator passes over only null and undefined, so a numeric image source is kept whatever
  // its value.
  return pictures.get(SHOWN_BY[key]) ?? pictures.get(key) ?? null;
}
