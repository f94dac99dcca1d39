/*
 * Draws nothing, whatever it is given; its props type says what a caller has to pass.
 */
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { LowStockMedicine } from './todayTypes';

export interface LowStockAlertCardProps {
  lowStockMed: LowStockMedicine | null;
  memberNameDisplayMode: MemberNameDisplayMode;
  onOpenCabinetItem: (medicineId: string) => void;
}

/**
 * None of the props is read.
 */
export function LowStockAlertCard(_props: LowStockAlertCardProps) {
  return null;
}
