/*
 * Shows one saved course draft: its title, when it was last saved, the step it had reached, and
 * buttons to go on or delete it. The step is read out of the draft's stored payload and the time
 * out of its timestamp, both on every render. The row changes nothing itself; the two presses are
 * handed to the parent.
 */
import { StyleSheet, Text, View } from 'react-native';
import { formatFullDateLocalized, nowTimeHHmm, todayIso } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { CourseDraft } from '@/data/localDatabase/types';
import { Badge, Button, SettingsIconTile, useTheme } from '@/design';
import { readDraftStep } from './draftPayload';

interface DraftRowProps {
  draft: CourseDraft;
  /** Only the rows below it are parted by a line. */
  isFirst: boolean;
  /**
   * Called without arguments, as is onDelete: the press event stays in the row.
   */
  onContinue: () => void;
  onDelete: () => void;
}

export function DraftRow({ draft, isFirst, onContinue, onDelete }: DraftRowProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  // Used for both the badge and the continue button, so the two name the same step.
  const step = readDraftStep(draft.payloadJson);
  // Day and time are both taken from this one moment, the draft's last update in milliseconds, and
  // not from the present.
  const at = new Date(draft.updatedAtMs);
  // Browsers write Kazakh months as "M03".
  const savedAt = `${formatFullDateLocalized(todayIso(at), locale)}, ${nowTimeHHmm(at)}`;
  // The line is the top border of a row that is not the first, so three drafts have two lines
  // between them and none above.
  return (
    <View
      style={[
        { gap: spacing.md, padding: spacing.lg },
        !isFirst && [styles.parted, { borderTopColor: colors.outlineVariant }],
      ]}
    >
      <View style={[styles.line, { gap: spacing.md }]}>
        <SettingsIconTile icon="sys-sync" tone="primary" />
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>{draft.title}</Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {t('drafts.savedAt', { date: savedAt })}
          </Text>
        </View>
        <Badge tone="primary" label={t('drafts.stepBadge', { step })} />
      </View>
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button
          size="sm"
          label={t('drafts.continueFromStep', { step })}
          onPress={() => onContinue()}
          testID={`draft-continue-${draft.draftId}`}
        />
        <Button
          variant="outline"
          size="sm"
          label={t('common.delete')}
          onPress={() => onDelete()}
          testID={`draft-delete-${draft.draftId}`}
        />
      </View>
    </View>
  );
}

/**
 * A long title wraps within its column, which may shrink, instead of pushing the badge out of the
 * row.
 */
const styles = StyleSheet.create({
  parted: { borderTopWidth: StyleSheet.hairlineWidth },
  line: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap' },
});
