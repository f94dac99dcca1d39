import { describe, expect, it } from 'vitest';
import { i18nResources } from '@/core/catalogues';

/**
 * A notification that arrives without its data is sorted by phrases of its title, in whatever
 * language it was made. The app's own titles must hold them.
 */
const RECOGNISED = [
  {
    language: 'en',
    update: /kalvio update|new kalvio version/,
    family: /reminder from |family reminder/,
    download: /^kalvio v.*downloaded/,
  },
  {
    language: 'ru',
    update: /обновление kalvio|доступна новая версия kalvio/,
    family: /напоминание от |семейное напоминание/,
    download: /^kalvio v.*загружено/,
  },
  {
    language: 'be',
    update: /абнаўленне kalvio/,
    family: /напамін ад |сямейны напамін/,
    download: /^kalvio v.*загружана/,
  },
  {
    language: 'kk',
    update: /kalvio жаңартуы/,
    family: /отбасылық еске салу/,
    download: /^kalvio v.*жүктелді/,
  },
] as const;

describe.each(RECOGNISED)('notification titles in $language', ({ language, update, family, download }) => {
  const { inbox } = i18nResources[language].notifications;
  const downloaded = i18nResources[language].store.updates.downloadedTitle;

  it('tell an update', () => {
    const titles = [
      inbox.osFallback.updateTitle,
      inbox.update.apkTitle,
      inbox.update.otaTitleWithRelease,
      inbox.update.otaTitleDefault,
    ];
    for (const title of titles) expect(title.toLowerCase()).toMatch(update);
    expect(downloaded.toLowerCase()).toMatch(download);
  });

  it('tell a family reminder', () => {
    for (const title of [inbox.osFallback.familyTitle, inbox.family.title]) {
      expect(title.toLowerCase()).toMatch(family);
      expect(title.toLowerCase()).not.toMatch(update);
    }
  });
});

it('the default name of a family space stays as it is stored with families that never chose one', () => {
  const names = Object.values(i18nResources).map(({ common }) => common.defaults.mySpace);
  expect(names.sort()).toEqual(['My space', 'Мая прастора', 'Менің кеңістігім', 'Моё пространство']);
});
