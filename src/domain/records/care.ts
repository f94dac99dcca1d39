import type { CareEventStatus, CareEventType } from './enumerations';

export interface CareEvent {
  id: string;
  type: CareEventType;
  title: string;
  memberId: string;
  responsibleId: string;
  dateIso: string;
  /** "HH:mm". */
  timeIso: string;
  /** Whole days between repetitions; null: none. */
  repeatDays: number | null;
  status: CareEventStatus;
  notes?: string;
  updatedAtEpochMs: number;
}

export interface WeightRecord {
  id: string;
  memberId: string;
  dateIso: string;
  weightKg: number;
  note: string;
  updatedAtEpochMs: number;
}
