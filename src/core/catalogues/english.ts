/*
 * Gathers the English texts into the object that `i18nResources.en` returns. Each import name
 * doubles as a namespace key, so renaming an import here would also rename the namespace for its
 * readers.
 */
import auth from '@/texts/en/auth.json';
import cabinet from '@/texts/en/cabinet.json';
import common from '@/texts/en/common.json';
import family from '@/texts/en/family.json';
import notifications from '@/texts/en/notifications.json';
import platform from '@/texts/en/platform.json';
import profile from '@/texts/en/profile.json';
import report from '@/texts/en/report.json';
import safety from '@/texts/en/safety.json';
import store from '@/texts/en/store.json';
import today from '@/texts/en/today.json';
import ui from '@/texts/en/ui.json';

export const english = {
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
