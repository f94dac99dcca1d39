import { router } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

/** Stands in for a screen that is not built yet. */
export function PlaceholderScreen({ name }: { name: string }) {
  const back = () => (router.canGoBack() ? router.back() : router.replace('/today'));
  return (
    <View style={styles.screen}>
      <Text style={styles.name}>{name}</Text>
      <Pressable accessibilityRole="button" onPress={back} style={styles.back}>
        <Text>←</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16 },
  name: { fontSize: 18, fontWeight: '600' },
  back: { padding: 14 },
});
