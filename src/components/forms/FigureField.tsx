import { TextInputField, type TextInputFieldProps } from '../controls/TextInputField';
import { useFaultInRow } from './FieldRow';
import { type FigureInput, useFigureFault } from './useFigureFault';

type FigureFieldProps = FigureInput & Omit<TextInputFieldProps, 'value' | 'error' | 'onFocus' | 'onBlur'>;

/** A field for a number, which says so when its rule does not take what was typed. */
export function FigureField({ value, rule, optional, advice, ...field }: FigureFieldProps) {
  const { fault, focusHandlers } = useFigureFault({ value, rule, optional, advice });
  const isInRow = useFaultInRow(fault);
  return (
    <TextInputField
      inputMode={rule.decimals > 0 ? 'decimal' : 'numeric'}
      {...field}
      {...focusHandlers}
      value={value}
      error={isInRow ? null : fault}
      invalid={fault !== null}
    />
  );
}
