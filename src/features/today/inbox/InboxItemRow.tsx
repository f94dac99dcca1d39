/*
 * Draws one inbox entry as three layers of siblings: a pressable that fills the row, the visible
 * content over it, and the button to acknowledge a family reminder. Whether an item is read
 * decides most of the look, from fill and border to the weight of the title and the dot. Presses
 * go out through onPress and onAcknowledge; the row itself changes nothing, and waits for new
 * props to look read or busy.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type { InboxItem } from '@/notifications/types';
import { inboxItemIcon, severityColors } from './inboxItemLook';

const TILE_SIZE = 40;
/**
 * Used twice: between tile and texts, and in the indent of the acknowledging button. That indent
 * is 40 + 12 = 52, which puts the button in line with the texts.
 */
const GAP = 12;

export interface InboxItemRowProps {
  item: InboxItem;
  /** When it came, as people say it. */
  time: string;
  /** Its acknowledgement is under way. */
  isAcknowledging: boolean;
  onPress: () => void;
  /**
   * Gets the id of the reminder, not that of the inbox item.
   */
  onAcknowledge: (familyReminderId: string) => void;
}

/**
 * One entry of the inbox. The whole row is a button, but a button must not hold another: it lies beneath the texts,
 * which let every touch through to it, and the acknowledging one stands beside it.
 */
export function InboxItemRow({ item, time, isAcknowledging, onPress, onAcknowledge }: InboxItemRowProps) {
  const { colors, elevation, radius } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  // Taken out into a constant so that the check below also holds inside the press handler, where
  // the callback needs a string.
  const { familyReminderId, read } = item;
  // The accent of the severity. It colours the border of an unread row, and the dot in Content.
  const { mark } = severityColors(item.severity, colors);

  // The order of the children matters: later siblings are painted over earlier ones, so the
  // pressable comes first. It is positioned absolutely and takes no room, which leaves the height
  // of the row to the texts and the button.
  return (
    <View
      testID={`inbox-item-${item.id}`}
      style={[
        styles.row,
        {
          borderRadius: radius.md,
          backgroundColor: read ? colors.glass.cardSubtleFill : colors.glass.cardFill,
          borderColor: read ? colors.glass.rimBorder : mark,
        },
        read ? styles.read : elevation.sm,
      ]}
    >
      <Pressable
        {...focusHandlers}
        role="button"
        aria-label={[item.title, item.body].join('. ')}
        onPress={() => onPress()}
        style={({ pressed }) => [
          styles.whole,
          { borderRadius: radius.md },
          pressed && { backgroundColor: colors.primarySoft },
          focused ? ringOutline(colors) : noBrowserRing,
        ]}
      />
      <Content item={item} time={time} />
      {familyReminderId && !read && (
        <View style={styles.acknowledge}>
          <Button
            label={t(isAcknowledging ? 'notifications.savingAck' : 'notifications.acknowledge')}
            size="sm"
            variant="secondary"
            disabled={isAcknowledging}
            onPress={() => onAcknowledge(familyReminderId)}
          />
        </View>
      )}
    </View>
  );
}

/**
 * Hidden from screen readers because the button beneath already speaks title and body; otherwise
 * they would be read twice.
 */
function Content({ item, time }: Pick<InboxItemRowProps, 'item' | 'time'>) {
  const { colors, radius, typography } = useTheme().theme;
  const { title, body, read, actionLabel, actionRoute, familyReminderId } = item;
  const { tile, mark } = severityColors(item.severity, colors);
  // Must agree with the condition for the button in InboxItemRow. While that button shows, the
  // action label and the chevron give way to it. Once the item is read, the label with its chevron
  // appears, or a lone chevron at the end if there is a route but no label.
  const hasAcknowledge = Boolean(familyReminderId) && !read;
  // Takes the colour because the chevron is drawn in the primary one beside a label and in a
  // quieter one when alone.
  const chevron = (color: string) => (
    <DecorativeIcon name="sys-chevron-right" appearance="glyph" size={18} color={color} />
  );
  return (
    <View aria-hidden style={styles.content}>
      <View style={[styles.tile, { borderRadius: radius.sm, backgroundColor: tile }]}>
        <DecorativeIcon name={inboxItemIcon(item)} size={26} color={colors.onSurface} />
        {!read && <View style={[styles.dot, { backgroundColor: mark, borderColor: colors.surfaceLowest }]} />}
      </View>
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <Text
            style={[
              typography.titleSm,
              styles.title,
              { color: colors.onSurface, fontWeight: read ? '400' : '700' },
            ]}
          >
            {title}
          </Text>
          <Text style={[typography.labelSm, typography.tabular, { color: colors.onSurfaceVariant }]}>
            {time}
          </Text>
        </View>
        {body !== '' && <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{body}</Text>}
        {!hasAcknowledge && actionLabel && (
          <View style={styles.action}>
            <Text style={[typography.labelLg, { color: colors.primary }]}>{actionLabel}</Text>
            {chevron(colors.primary)}
          </View>
        )}
      </View>
      {!hasAcknowledge && !actionLabel && actionRoute && (
        <View style={styles.atEnd}>{chevron(colors.onSurfaceVariant)}</View>
      )}
    </View>
  );
}

/**
 * The wrapper of the acknowledging button spans the row, so it uses box-none: touches next to the
 * button fall through to the pressable, while the button itself still receives them.
 */
const styles = StyleSheet.create({
  row: { borderWidth: 1, padding: 12, gap: 8 },
  read: { opacity: 0.88 },
  whole: { ...StyleSheet.absoluteFill },
  content: { flexDirection: 'row', gap: GAP, pointerEvents: 'none' },
  tile: {
    width: TILE_SIZE,
    height: TILE_SIZE,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { position: 'absolute', top: -3, right: -3, width: 11, height: 11, borderRadius: 6, borderWidth: 2 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  titleLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  title: restOfRow(140),
  action: { flexDirection: 'row', alignItems: 'center', gap: 2, marginTop: 2 },
  atEnd: { alignSelf: 'center' },
  acknowledge: { marginLeft: TILE_SIZE + GAP, alignItems: 'flex-start', pointerEvents: 'box-none' },
});
