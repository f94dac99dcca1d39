/*
 * Draws one permission with its badge, in one of two forms. A granted permission without children
 * becomes a quiet row that unfolds to its explanation; anything else gets the full card, with room
 * for a note, extra content and a button. The only state kept is whether the row is unfolded, so
 * the caller decides what is granted and what a press does.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import { Badge, type BadgeProps } from '@/components/controls/Badge';
import { Button } from '@/components/controls/Button';
import { Card } from '@/components/layout/Card';
import { SettingsIconTile } from '@/components/settings/SettingsIconTile';
import { UnfoldChevron, UnfoldingRow } from '@/components/settings/UnfoldingRow';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';

export interface PermissionCardProps {
  icon: string;
  title: string;
  /** What the permission is for. */
  why: string;
  /** What fails without it. */
  withoutNote?: string;
  /**
   * Its tone steers the full card as well as the badge itself, so changing a badge's tone also
   * changes the icon tile and perhaps the button.
   */
  badge: BadgeProps;
  granted: boolean;
  /** What to say in place of the action, where only the browser's own settings could grant it, or nothing. */
  blockedInBrowser?: TextKey<'auth'> | false;
  /**
   * The button needs both this and onAction, and it gives way to the blockedInBrowser text.
   */
  actionLabel?: string;
  /**
   * Left undefined, it becomes 'nav-settings' in the full card, so a caller passes an icon only
   * when the press does something other than lead to settings.
   */
  actionIcon?: string;
  loading?: boolean;
  onAction?: () => void;
  /** Keeps the card open when the permission is granted. */
  children?: ReactNode;
  /**
   * The button's id is derived from it: 'permission-camera' gives 'permission-camera-btn'. Without
   * it the button has no id either.
   */
  testID?: string;
}

/** One permission with its state and what changes it. A granted one folds into a line. */
export function PermissionCard(props: PermissionCardProps) {
  // Children are tested for truthiness, so a caller may pass the false or null of a condition and
  // still get the folding row.
  return props.granted && !props.children ? <GrantedPermission {...props} /> : <FullCard {...props} />;
}

function GrantedPermission({ icon, title, why, badge, testID }: PermissionCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  // Lives in this component, so a permission that is lost and granted again starts folded: the
  // switch to FullCard unmounts this state.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Card tone="low" padded={false} testID={testID}>
      <UnfoldingRow
        isLast
        disabled={false}
        expanded={isOpen}
        onToggle={() => setIsOpen(!isOpen)}
        header={
          <>
            <SettingsIconTile icon={icon} tone="success" />
            <View style={styles.body}>
              <TitleAndBadge title={title} titleStyle={typography.titleSm} badge={badge} />
            </View>
            <UnfoldChevron expanded={isOpen} size={16} />
          </>
        }
      >
        <Text
          style={[
            typography.bodyMd,
            { paddingHorizontal: spacing.lg, paddingBottom: spacing.lg, color: colors.onSurfaceVariant },
          ]}
        >
          {why}
        </Text>
      </UnfoldingRow>
    </Card>
  );
}

/**
 * Also draws a granted permission that has children. Then the card takes the low tone and drops
 * the note and the button, while the children stay.
 */
function FullCard({
  icon,
  title,
  why,
  withoutNote,
  badge,
  granted,
  blockedInBrowser,
  actionLabel,
  actionIcon = 'nav-settings',
  loading,
  onAction,
  children,
  testID,
}: PermissionCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  // An 'error' badge gives an error tile and a primary button. A 'warning' badge gives a warning
  // tile but keeps the tonal button, and other tones give a primary tile with a tonal button.
  const isUrgent = badge.tone === 'error';
  const tileTone = isUrgent ? 'error' : badge.tone === 'warning' ? 'warning' : 'primary';
  return (
    <Card tone={granted ? 'low' : 'glass'} style={{ gap: spacing.md }} testID={testID}>
      <View style={[styles.texts, { gap: spacing.md }]}>
        <SettingsIconTile icon={icon} tone={tileTone} />
        <View style={[styles.body, { gap: spacing.xs }]}>
          <TitleAndBadge title={title} titleStyle={typography.titleMd} badge={badge} />
          <Text style={[typography.bodyMd, { color: colors.onSurface }]}>{why}</Text>
          {!granted && withoutNote ? (
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{withoutNote}</Text>
          ) : null}
        </View>
      </View>
      {children}
      {blockedInBrowser ? (
        <Text style={[typography.bodyMd, { color: colors.onSurface }]}>{t(blockedInBrowser)}</Text>
      ) : !granted && actionLabel && onAction ? (
        <Button
          fullWidth
          size="sm"
          variant={isUrgent ? 'primary' : 'tonal'}
          icon={actionIcon}
          label={actionLabel}
          loading={loading}
          onPress={() => onAction()}
          testID={testID && `${testID}-btn`}
        />
      ) : null}
    </Card>
  );
}

interface TitleAndBadgeProps {
  title: string;
  titleStyle: TextStyle;
  badge: BadgeProps;
}

/** The badge goes below a title that leaves it no room. */
function TitleAndBadge({ title, titleStyle, badge }: TitleAndBadgeProps) {
  const { colors, spacing } = useTheme().theme;
  return (
    <View style={[styles.heading, { columnGap: spacing.sm, rowGap: spacing.xs }]}>
      <Text style={[titleStyle, styles.title, { color: colors.onSurface }]}>{title}</Text>
      <View>
        <Badge {...badge} />
      </View>
    </View>
  );
}

/**
 * The zero minWidth lets the text column become narrower than its longest content, so that long
 * titles wrap beside the icon instead of pushing the row wider.
 */
const styles = StyleSheet.create({
  texts: { flexDirection: 'row', alignItems: 'flex-start' },
  body: { flex: 1, minWidth: 0 },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  title: { flexShrink: 1 },
});
