import { useFocusEffect, useNavigation } from 'expo-router';
import { useState } from 'react';
import { EmptyState, type EmptyStateProps } from '@/components/layout/EmptyState';
import { useLeaveOnce } from '@/components/presses/useLeaveOnce';

interface NotFoundProps extends Omit<EmptyStateProps, 'onAction'> {
  onBack: () => void;
}

/**
 * Stands on the page of something that is gone. Where it went while another screen lay above, as an intake does with the
 * course that was opened from it, whoever comes back is led on: he knows, and there is nothing to read.
 */
export function NotFound({ onBack, ...texts }: NotFoundProps) {
  const navigation = useNavigation();
  const [wentBeneath] = useState(() => !navigation.isFocused());
  const leaveOnce = useLeaveOnce();
  useFocusEffect(() => {
    if (wentBeneath) leaveOnce(onBack);
  });
  return !wentBeneath && <EmptyState {...texts} onAction={onBack} />;
}
