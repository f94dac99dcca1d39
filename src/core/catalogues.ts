import authBe from '@/texts/be/auth.json';
import cabinetBe from '@/texts/be/cabinet.json';
import commonBe from '@/texts/be/common.json';
import familyBe from '@/texts/be/family.json';
import notificationsBe from '@/texts/be/notifications.json';
import platformBe from '@/texts/be/platform.json';
import profileBe from '@/texts/be/profile.json';
import reportBe from '@/texts/be/report.json';
import safetyBe from '@/texts/be/safety.json';
import storeBe from '@/texts/be/store.json';
import todayBe from '@/texts/be/today.json';
import uiBe from '@/texts/be/ui.json';
import authEn from '@/texts/en/auth.json';
import cabinetEn from '@/texts/en/cabinet.json';
import commonEn from '@/texts/en/common.json';
import familyEn from '@/texts/en/family.json';
import notificationsEn from '@/texts/en/notifications.json';
import platformEn from '@/texts/en/platform.json';
import profileEn from '@/texts/en/profile.json';
import reportEn from '@/texts/en/report.json';
import safetyEn from '@/texts/en/safety.json';
import storeEn from '@/texts/en/store.json';
import todayEn from '@/texts/en/today.json';
import uiEn from '@/texts/en/ui.json';
import authKk from '@/texts/kk/auth.json';
import cabinetKk from '@/texts/kk/cabinet.json';
import commonKk from '@/texts/kk/common.json';
import familyKk from '@/texts/kk/family.json';
import notificationsKk from '@/texts/kk/notifications.json';
import platformKk from '@/texts/kk/platform.json';
import profileKk from '@/texts/kk/profile.json';
import reportKk from '@/texts/kk/report.json';
import safetyKk from '@/texts/kk/safety.json';
import storeKk from '@/texts/kk/store.json';
import todayKk from '@/texts/kk/today.json';
import uiKk from '@/texts/kk/ui.json';
import authRu from '@/texts/ru/auth.json';
import cabinetRu from '@/texts/ru/cabinet.json';
import commonRu from '@/texts/ru/common.json';
import familyRu from '@/texts/ru/family.json';
import notificationsRu from '@/texts/ru/notifications.json';
import platformRu from '@/texts/ru/platform.json';
import profileRu from '@/texts/ru/profile.json';
import reportRu from '@/texts/ru/report.json';
import safetyRu from '@/texts/ru/safety.json';
import storeRu from '@/texts/ru/store.json';
import todayRu from '@/texts/ru/today.json';
import uiRu from '@/texts/ru/ui.json';

/**
 * The texts by language and namespace. No text is ever waited for, yet each catalogue is read only when it is first
 * asked for: a start needs a quarter of them.
 */
export const i18nResources = {
  ru: {
    get common() {
      return commonRu;
    },
    get notifications() {
      return notificationsRu;
    },
    get store() {
      return storeRu;
    },
    get platform() {
      return platformRu;
    },
    get safety() {
      return safetyRu;
    },
    get report() {
      return reportRu;
    },
    get ui() {
      return uiRu;
    },
    get auth() {
      return authRu;
    },
    get today() {
      return todayRu;
    },
    get cabinet() {
      return cabinetRu;
    },
    get family() {
      return familyRu;
    },
    get profile() {
      return profileRu;
    },
  },
  en: {
    get common() {
      return commonEn;
    },
    get notifications() {
      return notificationsEn;
    },
    get store() {
      return storeEn;
    },
    get platform() {
      return platformEn;
    },
    get safety() {
      return safetyEn;
    },
    get report() {
      return reportEn;
    },
    get ui() {
      return uiEn;
    },
    get auth() {
      return authEn;
    },
    get today() {
      return todayEn;
    },
    get cabinet() {
      return cabinetEn;
    },
    get family() {
      return familyEn;
    },
    get profile() {
      return profileEn;
    },
  },
  be: {
    get common() {
      return commonBe;
    },
    get notifications() {
      return notificationsBe;
    },
    get store() {
      return storeBe;
    },
    get platform() {
      return platformBe;
    },
    get safety() {
      return safetyBe;
    },
    get report() {
      return reportBe;
    },
    get ui() {
      return uiBe;
    },
    get auth() {
      return authBe;
    },
    get today() {
      return todayBe;
    },
    get cabinet() {
      return cabinetBe;
    },
    get family() {
      return familyBe;
    },
    get profile() {
      return profileBe;
    },
  },
  kk: {
    get common() {
      return commonKk;
    },
    get notifications() {
      return notificationsKk;
    },
    get store() {
      return storeKk;
    },
    get platform() {
      return platformKk;
    },
    get safety() {
      return safetyKk;
    },
    get report() {
      return reportKk;
    },
    get ui() {
      return uiKk;
    },
    get auth() {
      return authKk;
    },
    get today() {
      return todayKk;
    },
    get cabinet() {
      return cabinetKk;
    },
    get family() {
      return familyKk;
    },
    get profile() {
      return profileKk;
    },
  },
};
