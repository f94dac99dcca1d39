import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BottomSheet, Button } from '@/design';

export interface TodayQuickActionsSheetProps {
  visible: boolean;
  onClose: () => void;
  onNewCourse: () => void;
  onScan: () => void;
  onNewCareEvent: () => void;
  onHistory: () => void;
}

interface QuickAction {
  label: TextKey<'today'>;
  icon: string;
  variant: 'primary' | 'secondary' | 'tonal' | 'outline';
  open: 'onNewCourse' | 'onScan' | 'onNewCareEvent' | 'onHistory';
  testID?: string;
}

const actions: readonly QuickAction[] = [
  {
    label: 'modals.quickActions.addCourse',
    icon: 'sys-add',
    variant: 'primary',
    open: 'onNewCourse',
    testID: 'quick-new-course',
  },
  { label: 'modals.quickActions.scanBox', icon: 'sys-scan-code', variant: 'secondary', open: 'onScan' },
  { label: 'modals.quickActions.newCareEvent', icon: 'fam-pet', variant: 'tonal', open: 'onNewCareEvent' },
  { label: 'modals.quickActions.historyReport', icon: 'nav-history', variant: 'outline', open: 'onHistory' },
];

export function TodayQuickActionsSheet({ visible, onClose, ...openers }: TodayQuickActionsSheetProps) {
  const { t } = useAppTranslation('today');
  return (
    <BottomSheet visible={visible} title={t('modals.quickActions.title')} onClose={onClose}>
      {actions.map(({ label, icon, variant, open, testID }) => (
        <Button
          key={open}
          label={t(label)}
          icon={icon}
          variant={variant}
          fullWidth
          testID={testID}
          onPress={() => {
            onClose();
            openers[open]();
          }}
        />
      ))}
    </BottomSheet>
  );
}
