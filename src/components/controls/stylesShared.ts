/*
 * Offers a shared style for rows with vertically centred children.
 */
import { StyleSheet } from 'react-native';

export const stylesShared = StyleSheet.create({
  rowCenter: { flexDirection: 'row', alignItems: 'center' },
});
