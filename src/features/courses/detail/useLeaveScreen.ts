import { router, useNavigation } from 'expo-router';
import { safeGoBack } from '@/platform/navigation';

/** Gives what leaves the screen when its work is done, unless the user has left it meanwhile. */
export function useLeaveScreen(): () => void {
  const navigation = useNavigation();
  return () => {
    if (navigation.isFocused()) safeGoBack(router);
  };
}
