/*
 * Gathers the Russian texts into the object that `i18nResources.ru` returns. A new namespace needs
 * its import and its key here, and the same in the other catalogues to stay available in each
 * language.
 */
import auth from '@/texts/ru/auth.json';
import cabinet from '@/texts/ru/cabinet.json';
import common from '@/texts/ru/common.json';
import family from '@/texts/ru/family.json';
import notifications from '@/texts/ru/notifications.json';
import platform from '@/texts/ru/platform.json';
import profile from '@/texts/ru/profile.json';
import report from '@/texts/ru/report.json';
import safety from '@/texts/ru/safety.json';
import store from '@/texts/ru/store.json';
import today from '@/texts/ru/today.json';
import ui from '@/texts/ru/ui.json';

export const russian = {
  common,
  notifications,
  store,
  platform,
  safety,
  report,
  ui,
  auth,
  today,
  cabinet,
  family,
  profile,
};
