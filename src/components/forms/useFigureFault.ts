import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import {
  type FigureRule,
  figureFault,
  isUnfinishedFigure,
  optionalFigureFault,
  withAdvice,
} from '@/domain/intakes/typedFigures';

export interface FigureInput {
  /** As typed. */
  value: string;
  rule: FigureRule;
  /** The field may be left empty. */
  optional?: boolean;
  /** Follows the fault: what to do instead. */
  advice?: string | null;
}

/** What is wrong with a typed figure. Nothing is said while it is being typed and may still become a good one. */
export function useFigureFault({ value, rule, optional = false, advice }: FigureInput) {
  const { locale } = useAppTranslation();
  const [focused, setFocused] = useState(false);
  const isUnderWay = focused && isUnfinishedFigure(value, rule);
  const fault = isUnderWay ? null : (optional ? optionalFigureFault : figureFault)(value, rule, locale);
  return {
    fault: withAdvice(fault, advice),
    focused,
    focusHandlers: { onFocus: () => setFocused(true), onBlur: () => setFocused(false) },
  };
}
