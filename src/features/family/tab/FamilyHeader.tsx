import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { FittedText } from '@/components/controls/FittedText';
import { GlassBar } from '@/components/layout/GlassBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { useLargeText } from '@/components/layout/useLargeText';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, IconButton, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { openNewMember } from '../openNewMember';

const SMALLEST_TITLE = 0.78;
/** In a narrower window the labelled button leaves the family's name no room. */
const WIDTH_FOR_JOURNAL_LABEL = 400;

interface FamilyHeaderProps {
  icon: string;
  familyName: string;
  memberCount: number;
  petCount: number;
  isWide: boolean;
}

/** The line above the family that stays when the list scrolls. */
export function FamilyHeader({ icon, familyName, memberCount, petCount, isWide }: FamilyHeaderProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const largeText = useLargeText();
  const { width } = useWindowDimensions();
  const subtitle = [
    familyName,
    t('tab.membersCount', { count: memberCount }),
    petCount > 0 && t('tab.petsCount', { count: petCount }),
  ];
  const openJournal = () => openScreen('/history');
  return (
    <GlassBar
      edge="top"
      style={[
        styles.header,
        {
          gap: spacing.sm,
          paddingHorizontal: isWide ? spacing.xl : spacing.lg,
          paddingVertical: spacing.sm,
        },
      ]}
    >
      <DecorativeIcon name={icon} size={44} appearance="3d" />
      <View style={styles.titles}>
        <FittedText
          role="heading"
          aria-level={1}
          minimumScale={SMALLEST_TITLE}
          style={[isWide ? typography.headlineMd : typography.headlineSm, { color: colors.onSurface }]}
        >
          {isWide ? familyName : t('tab.title')}
        </FittedText>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {subtitle.filter(Boolean).join(' · ')}
        </Text>
      </View>
      {largeText || width < WIDTH_FOR_JOURNAL_LABEL ? (
        <IconButton icon="nav-history" accessibilityLabel={t('tab.openJournalA11y')} onPress={openJournal} />
      ) : (
        <Button
          size="sm"
          variant="tonal"
          icon="nav-history"
          label={t('tab.journalBtn')}
          accessibilityLabel={t('tab.openJournalA11y')}
          onPress={openJournal}
        />
      )}
      <IconButton
        icon="nav-settings"
        accessibilityLabel={t('settings.title')}
        onPress={() => openScreen('/family/settings')}
      />
      {isWide && <Button size="sm" icon="fam-add-member" label={t('tab.addBtn')} onPress={openNewMember} />}
    </GlassBar>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', width: '100%' },
  titles: restOfRow(100),
});
