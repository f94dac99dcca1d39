/*
 * Gathers the Kazakh texts into the object that `i18nResources.kk` returns. The folder and the
 * locale code are both "kk", and the namespace keys are the same as in the other three catalogues.
 */
import auth from '@/texts/kk/auth.json';
import cabinet from '@/texts/kk/cabinet.json';
import common from '@/texts/kk/common.json';
import family from '@/texts/kk/family.json';
import notifications from '@/texts/kk/notifications.json';
import platform from '@/texts/kk/platform.json';
import profile from '@/texts/kk/profile.json';
import report from '@/texts/kk/report.json';
import safety from '@/texts/kk/safety.json';
import store from '@/texts/kk/store.json';
import today from '@/texts/kk/today.json';
import ui from '@/texts/kk/ui.json';

export const kazakh = {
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
