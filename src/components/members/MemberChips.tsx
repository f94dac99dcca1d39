import { type ReactNode, useRef } from 'react';
import { type LayoutChangeEvent, type ScrollView, StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme';
import type { FamilyMember } from '@/domain/records/member';
import { Chip } from '../controls/Chip';
import { FieldCaption } from '../forms/FieldCaption';
import { SidewaysRow } from '../layout/SidewaysRow';

interface MemberChipsProps {
  caption: string;
  members: readonly FamilyMember[];
  chosenId: string;
  onChoose: (member: FamilyMember) => void;
  labelOf?: (member: FamilyMember) => string;
  pictureOf?: (member: FamilyMember) => ReactNode;
  /** Each chip's own ends with the member's id. */
  testID: string;
}

const nameOf = ({ name }: FamilyMember) => name;

/** Members of whom one is chosen, in one row that scrolls sideways to the edges of its card. */
export function MemberChips({
  caption,
  members,
  chosenId,
  onChoose,
  labelOf = nameOf,
  pictureOf,
  testID,
}: MemberChipsProps) {
  const { spacing } = useTheme().theme;
  const row = useRef<ScrollView>(null);
  const isShown = useRef(false);
  /** In a large family the row begins with the one who is chosen. */
  const show = ({ nativeEvent }: LayoutChangeEvent) => {
    if (!isShown.current) row.current?.scrollTo({ x: nativeEvent.layout.x - spacing.xxl, animated: false });
    isShown.current = true;
  };
  return (
    <View role="group" aria-label={caption} style={{ gap: spacing.sm }}>
      <FieldCaption>{caption}</FieldCaption>
      <SidewaysRow
        ref={row}
        style={{ marginHorizontal: -spacing.lg }}
        contentContainerStyle={[styles.row, { gap: spacing.sm, paddingHorizontal: spacing.lg }]}
      >
        {members.map((member) => (
          <View key={member.id} onLayout={member.id === chosenId ? show : undefined}>
            <Chip
              leading={pictureOf?.(member)}
              label={labelOf(member)}
              selected={member.id === chosenId}
              onPress={() => onChoose(member)}
              testID={`${testID}-${member.id}`}
            />
          </View>
        ))}
      </SidewaysRow>
    </View>
  );
}

const styles = StyleSheet.create({
  // Room for the shadow of the chosen chip.
  row: { paddingBottom: 4 },
});
