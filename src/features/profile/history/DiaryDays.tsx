import { View } from 'react-native';
import { addDays, formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroupLabel, useTheme } from '@/design';
import { FamilyEmptyState } from '@/shell/sync/FamilyEmptyState';
import { EntryCard } from './EntryCard';
import type { Diary } from './useDiary';

/** The intakes under their days, the newest first. */
export function DiaryDays({ diary }: { diary: Diary }) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('report');
  const { days, today, viewer, membersById } = diary;
  if (days.length === 0) {
    return (
      <FamilyEmptyState
        icon="nav-history"
        title={t('history.emptyTitle')}
        description={t('history.emptyDescription')}
      />
    );
  }
  const titleOf = (dateIso: string) => {
    const date = formatFullDateLocalized(dateIso, locale);
    if (dateIso === today) return t('history.dateToday', { date });
    return dateIso === addDays(today, -1) ? t('history.dateYesterday', { date }) : date;
  };
  return days.map(({ dateIso, entries }) => (
    <View key={dateIso} style={{ gap: spacing.sm }}>
      <SettingsGroupLabel title={titleOf(dateIso)} />
      {entries.map((entry) => (
        <EntryCard
          key={entry.slot.id}
          entry={entry}
          viewer={viewer}
          markedBy={membersById.get(entry.slot.markedByMemberId ?? '')}
        />
      ))}
    </View>
  ));
}
