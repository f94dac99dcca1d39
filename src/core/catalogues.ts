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

/** The texts by language and namespace. All are in memory from the start: no text is ever waited for. */
export const i18nResources = {
  ru: {
    common: commonRu,
    notifications: notificationsRu,
    store: storeRu,
    platform: platformRu,
    safety: safetyRu,
    report: reportRu,
    ui: uiRu,
    auth: authRu,
    today: todayRu,
    cabinet: cabinetRu,
    family: familyRu,
    profile: profileRu,
  },
  en: {
    common: commonEn,
    notifications: notificationsEn,
    store: storeEn,
    platform: platformEn,
    safety: safetyEn,
    report: reportEn,
    ui: uiEn,
    auth: authEn,
    today: todayEn,
    cabinet: cabinetEn,
    family: familyEn,
    profile: profileEn,
  },
  be: {
    common: commonBe,
    notifications: notificationsBe,
    store: storeBe,
    platform: platformBe,
    safety: safetyBe,
    report: reportBe,
    ui: uiBe,
    auth: authBe,
    today: todayBe,
    cabinet: cabinetBe,
    family: familyBe,
    profile: profileBe,
  },
  kk: {
    common: commonKk,
    notifications: notificationsKk,
    store: storeKk,
    platform: platformKk,
    safety: safetyKk,
    report: reportKk,
    ui: uiKk,
    auth: authKk,
    today: todayKk,
    cabinet: cabinetKk,
    family: familyKk,
    profile: profileKk,
  },
};
