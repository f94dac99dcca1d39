import { Redirect } from 'expo-router';

/** Where the app opens. */
export function IndexGateScreen() {
  return <Redirect href="/today" />;
}
