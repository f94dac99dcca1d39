import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, BottomSheet, Button, Card, TextInputField, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { folded } from '@/domain/records/storedTexts';
import { type CloudMember, shownEmail } from './cloudMember';
import type { TransferOutcome, TransferTarget } from './transferOrganizer';

interface TransferSheetProps {
  visible: boolean;
  onClose: () => void;
  description: string;
  /** Who can be chosen at once. */
  connectedMembers?: readonly CloudMember[];
  emailLabel: string;
  submitLabel: string;
  onTransfer: (target: TransferTarget) => Promise<TransferOutcome>;
}

/** Hands the organizer's role to somebody else, chosen from a list or named by his address. */
export function TransferSheet({
  visible,
  onClose,
  description,
  connectedMembers = [],
  emailLabel,
  submitLabel,
  onTransfer,
}: TransferSheetProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const [transferEmail, setTransferEmail] = useState('');
  const [error, setError] = useState<string | null>(null);
  const { running, run } = useSingleFlight<'transfer'>();
  const targetEmail = folded(transferEmail);

  const transfer = (target: TransferTarget) =>
    void run('transfer', async () => {
      setError(null);
      const outcome = await onTransfer(target);
      if (!outcome.ok) {
        // The screen's own notice lies behind the sheet.
        setError(outcome.error);
        return;
      }
      setTransferEmail('');
      onClose();
    });

  return (
    <BottomSheet visible={visible} title={t('transfer.sheetTitle')} onClose={onClose}>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{description}</Text>
      {connectedMembers.length > 0 && (
        <View style={{ gap: spacing.sm }}>
          <Text style={[typography.labelLg, { color: colors.onSurfaceVariant }]}>
            {t('transfer.connectedMembersLabel')}
          </Text>
          {connectedMembers.map((member) => (
            <ConnectedMember
              key={member.userId}
              member={member}
              onSelect={() => transfer({ targetUserId: member.userId })}
            />
          ))}
        </View>
      )}
      <TextInputField
        label={emailLabel}
        placeholder="anna@example.com"
        value={transferEmail}
        onChangeText={setTransferEmail}
        error={error}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="off"
        keyboardType="email-address"
        testID="transfer-email"
      />
      <Button
        fullWidth
        label={submitLabel}
        loading={running !== null}
        disabled={!targetEmail}
        onPress={() => transfer({ targetEmail })}
        testID="transfer-submit"
      />
    </BottomSheet>
  );
}

function ConnectedMember({ member, onSelect }: { member: CloudMember; onSelect: () => void }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const { focused, focusHandlers } = useFocusRing();
  const email = shownEmail(member);
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      onPress={onSelect}
      style={[{ borderRadius: radius.lg }, focused ? ringOutline(colors) : noBrowserRing]}
    >
      <Card style={[styles.card, { gap: spacing.md, padding: spacing.md }]}>
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>{member.displayName || email}</Text>
          {email !== '' && (
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{email}</Text>
          )}
        </View>
        <Badge tone="primary" label={t('common.select')} />
      </Card>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
});
