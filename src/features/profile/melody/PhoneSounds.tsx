import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, TextInputField, useTheme } from '@/design';
import type { SystemSound } from '@/platform/nativeModules/types';
import { PreviewButton } from './PreviewButton';
import { SoundRow } from './SoundRow';
import type { Melody } from './useMelodyPicker';

/** With more sounds than this, there is a search. */
const EASILY_SEEN = 8;

/** The sounds of the phone itself. */
export function PhoneSounds({ melody }: { melody: Melody }) {
  return melody.capabilities.supportsSystemSoundPicker ? (
    <PhoneLibrary melody={melody} />
  ) : (
    <WithoutLibrary melody={melody} />
  );
}

function PhoneLibrary({ melody }: { melody: Melody }) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const [search, setSearch] = useState('');
  const { phoneSounds, settings } = melody;
  const { sound, systemSoundUri, systemSoundTitle: title } = settings;
  const wanted = search.trim().toLowerCase();
  const defaultTitle = t('reminders.phoneDefaultTitle');
  return (
    <View style={{ gap: spacing.sm }}>
      <Button
        fullWidth
        variant="tonal"
        icon="nav-notifications"
        label={
          sound === 'SYSTEM' && title
            ? t('reminders.phoneLibraryBtnWithTitle', { title })
            : t('reminders.phoneLibraryBtn')
        }
        onPress={() => melody.act((actions) => actions.handlePickSystemSound())}
      />
      {phoneSounds && phoneSounds.length > EASILY_SEEN && (
        <TextInputField
          label={t('reminders.phoneSearchLabel')}
          placeholder={t('reminders.phoneSearchPlaceholder')}
          leadingIcon="sys-search"
          value={search}
          onChangeText={setSearch}
        />
      )}
      {!wanted && (
        <SoundRow
          label={defaultTitle}
          subtitle={t('reminders.phoneDefaultSubtitle')}
          selected={sound === 'SYSTEM' && !systemSoundUri}
          onSelect={() => melody.act((actions) => actions.handleSelectSystemLibraryItem(null))}
        >
          <PreviewButton
            melody={melody}
            sound="SYSTEM"
            title={defaultTitle}
            playLabel={t('reminders.phoneDefaultPlayA11y')}
          />
        </SoundRow>
      )}
      <FoundSounds
        melody={melody}
        sounds={phoneSounds?.filter((entry) => entry.title.toLowerCase().includes(wanted)) ?? null}
        isSearching={wanted !== ''}
      />
    </View>
  );
}

interface FoundSoundsProps {
  melody: Melody;
  /** Null while the phone has not answered. */
  sounds: SystemSound[] | null;
  isSearching: boolean;
}

function FoundSounds({ melody, sounds, isSearching }: FoundSoundsProps) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const { sound, systemSoundUri } = melody.settings;
  const notice = (text: string) => (
    <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{text}</Text>
  );
  if (!sounds) return notice(t('reminders.phoneSoundsLoading'));
  if (sounds.length === 0) {
    return notice(t(isSearching ? 'reminders.phoneSearchEmpty' : 'reminders.phoneLibraryHint'));
  }
  return (
    <ScrollView nestedScrollEnabled role="radiogroup" style={styles.list}>
      {sounds.map((entry) => (
        <SoundRow
          key={entry.uri}
          label={entry.title}
          selected={sound === 'SYSTEM' && systemSoundUri === entry.uri}
          onSelect={() => melody.act((actions) => actions.handleSelectSystemLibraryItem(entry))}
        >
          <PreviewButton melody={melody} sound="SYSTEM" uri={entry.uri} title={entry.title} />
        </SoundRow>
      ))}
    </ScrollView>
  );
}

/** Where the app cannot see the device's sounds, its default one is all there is. */
function WithoutLibrary({ melody }: { melody: Melody }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const isChosen = melody.settings.sound === 'SYSTEM';
  return (
    <Card tone="low" style={{ gap: spacing.sm }}>
      <Text style={[typography.titleSm, { color: colors.onSurface }]}>
        {t('reminders.phoneLibraryFallbackTitle')}
      </Text>
      <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
        {t('reminders.phoneLibraryFallbackDesc')}
      </Text>
      <Button
        size="sm"
        variant={isChosen ? 'tonal' : 'primary'}
        label={t(isChosen ? 'reminders.systemSoundSelectedBtn' : 'reminders.useSystemSoundBtn')}
        onPress={() => melody.act((actions) => actions.handleSelectSound('SYSTEM', true))}
      />
    </Card>
  );
}

const styles = StyleSheet.create({ list: { maxHeight: 280 } });
