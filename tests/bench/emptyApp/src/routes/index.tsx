import { Text } from 'react-native';

export default function Home() {
  return <Text testID="nav-today">Today</Text>;
}
