import type { TextKey } from '@/core/textKeys';

/** What people are told that has read their photo. */
export function ocrEngineLabelKey(engine: string | undefined): TextKey<'report'> {
  if (engine === 'vision_llm') return 'scanner.ocrEngine.smart';
  return engine?.includes('rapidocr') ? 'scanner.ocrEngine.text' : 'scanner.ocrEngine.default';
}
