import { BackHandler } from 'react-native';

/** Has the phone's Back do this instead of leaving the screen. Returns a function that ends it. */
export function onBackButton(goBack: () => void): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    goBack();
    return true;
  });
  return () => subscription.remove();
}
