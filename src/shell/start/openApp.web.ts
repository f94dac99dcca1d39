import '@expo/metro-runtime';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Enough to find the database's key, which would otherwise wait until the first screen is drawn. */
const HEAD_START_MS = 40;

// In a task of its own: libraries throw and catch errors while they load, and a browser that meets one while the
// bundle itself still runs reads all of the bundle once more.
setTimeout(() => {
  // Who waits for the family later joins this start, and tries again what failed.
  useKalvioStore
    .getState()
    .bootstrap()
    .catch(() => {});
  setTimeout(() => require('expo-router/entry'), HEAD_START_MS);
});
