export { TabsLayout as default } from '@/shell/navigation/TabsLayout';

/** Beneath a tab that was opened by its address lies Today. */
export const unstable_settings = { initialRouteName: 'today' };
