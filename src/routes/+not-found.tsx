import { Redirect } from 'expo-router';

/** An address without a screen opens the app. */
export default function UnknownAddress() {
  return <Redirect href="/" />;
}
