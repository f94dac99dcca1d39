import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { formatFullDateLocalized } from '@/core/dates';
import { formatDecimalLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, resolvePetSpeciesIcon, useTheme } from '@/design';
import type { WeightRecord } from '@/domain/records/care';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import { PetPortrait } from './PetPortrait';
import { weightChange } from './petRecords';

const PORTRAIT_SIZE = 80;
const CAMERA_REACH = { top: 8, right: 8, bottom: 8, left: 8 };

interface PetHeroProps {
  pet: FamilyMember;
  /** The family's organizer, who answers for its pets. */
  organizerName: string | undefined;
  /** The newest last. */
  weights: readonly WeightRecord[];
  onEdit: () => void;
  onChangePicture: () => void;
}

/** Who the pet is. */
export function PetHero({ pet, organizerName, weights, onEdit, onChangePicture }: PetHeroProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { breed, species } = pet.petMeta ?? {};
  const born = pet.birthDateIso && formatFullDateLocalized(pet.birthDateIso, locale);
  const facts = [trimmed(breed), born && t('pet.dobPrefix', { date: born })].filter(Boolean);
  return (
    <Card tone="glass" testID="pet-hero" style={{ gap: spacing.lg }}>
      <View style={[styles.top, { gap: spacing.lg }]}>
        <View>
          <PetPortrait pet={pet} size={PORTRAIT_SIZE} />
          <CameraButton onPress={onChangePicture} />
        </View>
        <View style={styles.texts}>
          <View style={[styles.name, { columnGap: spacing.sm }]}>
            <Text
              role="heading"
              aria-level={2}
              style={[typography.headlineSm, styles.shrinking, { color: colors.onSurface }]}
            >
              {pet.name}
            </Text>
            <Badge
              tone="warning"
              icon={resolvePetSpeciesIcon(pet)}
              label={trimmed(species) || t('common.pet')}
            />
          </View>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {facts.join(' · ') || t('common.petCard')}
          </Text>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t('pet.responsible', { name: organizerName ?? t('common.organizer') })}
          </Text>
        </View>
      </View>
      <View style={[styles.facts, { gap: spacing.sm, borderTopColor: colors.outlineVariant }]}>
        <PetFacts pet={pet} weights={weights} />
      </View>
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button
          variant="tonal"
          icon="sys-edit"
          label={t('common.edit')}
          onPress={() => onEdit()}
          style={styles.button}
        />
        <Button
          variant="outline"
          icon="sys-photo"
          label={t('pet.avatarBtn')}
          onPress={() => onChangePicture()}
          style={styles.button}
        />
      </View>
    </Card>
  );
}

function PetFacts({ pet, weights }: Pick<PetHeroProps, 'pet' | 'weights'>) {
  const { colors, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { passportNumber, chipNumber, clinicName, targetWeightMinKg, targetWeightMaxKg } = pet.petMeta ?? {};
  const latest = weights.at(-1);
  const change = weightChange(latest, weights.at(-2), locale);
  return (
    <>
      <Fact label={t('pet.currentWeightLabel')}>
        {latest
          ? t('weight.kgValue', { value: formatDecimalLocalized(latest.weightKg, 2, locale) })
          : t('common.notSpecified')}
        {change && <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}> ({change})</Text>}
      </Fact>
      <Fact label={t('pet.fields.passportLabel')}>{trimmed(passportNumber) || t('common.notSpecified')}</Fact>
      {chipNumber && <Fact label={t('pet.microchipNumberLabel')}>{chipNumber}</Fact>}
      {clinicName && <Fact label={t('pet.fields.clinicLabel')}>{clinicName}</Fact>}
      {targetWeightMinKg && targetWeightMaxKg ? (
        <Fact label={t('weight.clinicTargetLabel')}>
          {t('weight.kgRange', {
            min: formatDecimalLocalized(targetWeightMinKg, 1, locale),
            max: formatDecimalLocalized(targetWeightMaxKg, 1, locale),
          })}
        </Fact>
      ) : null}
    </>
  );
}

function Fact({ label, children }: { label: string; children: ReactNode }) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View style={[styles.fact, { gap: spacing.md }]}>
      <Text style={[typography.bodyMd, styles.label, { color: colors.onSurfaceVariant }]}>{label}</Text>
      <Text style={[typography.titleSm, typography.tabular, styles.value, { color: colors.onSurface }]}>
        {children}
      </Text>
    </View>
  );
}

/** Stands on the portrait's corner: the rest of it reacts to being stroked. */
function CameraButton({ onPress }: { onPress: () => void }) {
  const { colors, radius } = useTheme().theme;
  const { t } = useAppTranslation('family');
  return (
    <PressArea
      aria-label={t('pet.changePhotoA11y')}
      reach={CAMERA_REACH}
      onPress={onPress}
      testID="pet-change-photo"
      style={[
        styles.camera,
        { borderRadius: radius.full, backgroundColor: colors.primary, borderColor: colors.surface },
      ]}
    >
      <DecorativeIcon name="sys-camera" size={16} color={colors.onPrimary} appearance="glyph" />
    </PressArea>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  texts: { ...restOfRow(130), gap: 2 },
  name: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', rowGap: 2 },
  shrinking: { flexShrink: 1, minWidth: 0 },
  facts: { borderTopWidth: 1, paddingTop: 16 },
  fact: { flexDirection: 'row', justifyContent: 'space-between' },
  label: { flexShrink: 1 },
  value: { flexShrink: 1, textAlign: 'right' },
  buttons: { flexDirection: 'row' },
  button: { flex: 1 },
  camera: {
    position: 'absolute',
    right: -4,
    bottom: -4,
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
  },
});
