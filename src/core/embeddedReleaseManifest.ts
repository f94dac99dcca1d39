import type { LocaleCode } from './languages';

/**
 * What the installed release brings, compiled into it. Write it anew for each release: the version texts
 * also stand in for those of the build configuration. The top level is Russian; `localized` holds the rest.
 */
export const embeddedReleaseManifest = {
  versionName: '2.3.9',
  versionCode: 41,
  runtimeVersion: '2.3.8',
  required: true,
  releaseTitle: 'Целые упаковки и спокойные обновления',
  notes:
    'Аптечка теперь ведёт учёт целыми упаковками, напоминания переживают обновление приложения, а синхронизация семьи стала быстрее.',
  changelog: [
    'Учёт целыми упаковками: видно, какая открыта и сколько непочатых осталось',
    'Напоминания сохраняются после обновления и перезагрузки телефона',
    'Изменения родных приходят быстрее и расходуют меньше трафика',
  ],
  localized: {
    en: {
      releaseTitle: 'Whole packs and calmer updates',
      notes:
        'The cabinet now keeps count in whole packs, reminders survive an app update, and family sync is faster.',
      changelog: [
        'Whole-pack tracking: see which pack is open and how many sealed ones are left',
        'Reminders stay in place after an update and a phone restart',
        'Changes by your family arrive sooner and use less data',
      ],
    },
    be: {
      releaseTitle: 'Цэлыя ўпакоўкі і спакойныя абнаўленні',
      notes:
        'Аптэчка цяпер вядзе ўлік цэлымі ўпакоўкамі, напаміны захоўваюцца пасля абнаўлення праграмы, а сінхранізацыя сям’і стала хутчэйшай.',
      changelog: [
        'Улік цэлымі ўпакоўкамі: відаць, якая адкрыта і колькі непачатых засталося',
        'Напаміны застаюцца пасля абнаўлення і перазагрузкі тэлефона',
        'Змены родных прыходзяць хутчэй і расходуюць менш трафіку',
      ],
    },
    kk: {
      releaseTitle: 'Бүтін қаптамалар және жайлы жаңартулар',
      notes:
        'Дәрі қобдишасы енді бүтін қаптамалармен есеп жүргізеді, еске салулар қолданба жаңарғаннан кейін де сақталады, ал отбасылық синхрондау жылдамырақ болды.',
      changelog: [
        'Бүтін қаптамалармен есептеу: қайсысы ашық, нешеуі ашылмаған — бәрі көрінеді',
        'Еске салулар жаңартудан және телефон қайта қосылғаннан кейін де орнында қалады',
        'Жақындарыңыздың өзгерістері тезірек келеді әрі трафикті аз жұмсайды',
      ],
    },
  } satisfies Record<Exclude<LocaleCode, 'ru'>, object>,
};
