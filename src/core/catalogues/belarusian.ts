/*
 * Gathers the Belarusian texts, one JSON file for each namespace, into the object that
 * `i18nResources.be` returns. The import names become the namespace keys, the same twelve as in
 * the other three languages.
 */
import auth from '@/texts/be/auth.json';
import cabinet from '@/texts/be/cabinet.json';
import common from '@/texts/be/common.json';
import family from '@/texts/be/family.json';
import notifications from '@/texts/be/notifications.json';
import platform from '@/texts/be/platform.json';
import profile from '@/texts/be/profile.json';
import report from '@/texts/be/report.json';
import safety from '@/texts/be/safety.json';
import store from '@/texts/be/store.json';
import today from '@/texts/be/today.json';
import ui from '@/texts/be/ui.json';

export const belarusian = {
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
