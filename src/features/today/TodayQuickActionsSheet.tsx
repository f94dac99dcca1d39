export interface TodayQuickActionsSheetProps {
  visible: boolean;
  onClose: () => void;
  onNewCourse: () => void;
  onScan: () => void;
  onNewCareEvent: () => void;
  onHistory: () => void;
}

export function TodayQuickActionsSheet(_props: TodayQuickActionsSheetProps) {
  return null;
}
