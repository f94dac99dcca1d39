export type DateTimePickerEvent = { type: 'set'; date: Date } | { type: 'dismissed' };

/** The system's picker as a dialog: it opens when mounted and reports exactly one event. */
export interface DateTimePickerProps {
  /** Names the browser's field to a screen reader. The phone's picker names itself. */
  label?: string;
  mode: 'date' | 'time';
  value: Date;
  minimumDate?: Date;
  maximumDate?: Date;
  onEvent: (event: DateTimePickerEvent) => void;
}
