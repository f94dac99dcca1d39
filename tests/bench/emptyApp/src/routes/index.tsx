/*
 * Shows one word and a circle, but only after the secure store has given a key and the database
 * opened with it has answered a query.
 */
import i18next from 'i18next';
import { useEffect } from 'react';
import { Text } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';
import { create } from 'zustand';
import { openDatabase } from '@/platform/database';
import { secureStore } from '@/platform/secureStore';

const useStore = create(() => ({ isRead: false }));
// Initialised synchronously, so that the word is there at the first drawing.
i18next.init({ lng: 'en', resources: { en: { translation: { today: 'Today' } } }, initAsync: false });

/** A key from the secure store and an answer from the encrypted database: what comes before any stored word. */
async function readDatabase(): Promise<void> {
  // The first start finds no key and takes this one of 64 characters; storing it lets later starts
  // open the database with the same key.
  const keyHex = (await secureStore.get('key')) ?? '0123456789abcdef'.repeat(4);
  await secureStore.set('key', keyHex);
  const database = await openDatabase('empty.db', { keyHex });
  await database.all('SELECT count(*) FROM sqlite_master');
  useStore.setState({ isRead: true });
}

export default function Home() {
  const isRead = useStore((state) => state.isRead);
  // Runs once per mount; void keeps the promise from being returned as a cleanup.
  useEffect(() => void readDatabase(), []);
  return (
    isRead && (
      <Animated.View entering={FadeIn} testID="nav-today">
        <Svg width={24} height={24}>
          <Circle cx={12} cy={12} r={10} />
        </Svg>
        <Text>{i18next.t('today')}</Text>
      </Animated.View>
    )
  );
}
