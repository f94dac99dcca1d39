import { View } from 'react-native';
import type { LiveCameraProps } from './types';

export function LiveCamera({ style }: LiveCameraProps) {
  return <View style={style} />;
}
