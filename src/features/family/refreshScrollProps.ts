import type { KeyboardAwareFormScrollProps } from '@/components/forms/KeyboardAwareFormScroll';

export interface RefreshScrollProps extends KeyboardAwareFormScrollProps {
  refreshing: boolean;
  onRefresh: () => void;
  /** Whether there is a server from which something new can come. */
  isConnected: boolean;
}
