import { useNavigation } from 'expo-router';
import { leaveForCabinet } from './CabinetPage';

/** Gives what leaves the screen when its work is done, unless the user has left it meanwhile. */
export function useLeaveForCabinet(): () => void {
  const navigation = useNavigation();
  return () => {
    if (navigation.isFocused()) leaveForCabinet();
  };
}
