import { StyleSheet } from 'react-native';
import { drawnViews, ownText } from './onScreen';

const KNOWN_STYLES: object =
  // biome-ignore lint/suspicious/noReactNativeDeepImports: only there the styles that reach the native side are listed
  require('react-native/Libraries/Components/View/ReactNativeStyleAttributes').default;
/** They keep a browser from doing what a phone never does. */
const HARMLESS_STYLES = ['touchAction'];

/** Styles that take a length. A phone knows numbers, percentages and "auto". */
const LENGTHS =
  /^((min|max)?(Width|Height)|top|right|bottom|left|start|end|inset.*|margin.*|padding.*|.*gap|flexBasis|fontSize|lineHeight|letterSpacing|border.*(Width|Radius)|outline(Width|Offset))$/i;
const PHONE_LENGTH = /^(-?[\d.]+%|auto)$/;

const PHONE_WORDS: Readonly<Record<string, readonly string[]>> = {
  display: ['flex', 'none', 'contents'],
  position: ['absolute', 'relative', 'static'],
  overflow: ['visible', 'hidden', 'scroll'],
  alignItems: ['flex-start', 'flex-end', 'center', 'stretch', 'baseline'],
  alignSelf: ['auto', 'flex-start', 'flex-end', 'center', 'stretch', 'baseline'],
  justifyContent: ['flex-start', 'flex-end', 'center', 'space-between', 'space-around', 'space-evenly'],
  textAlign: ['auto', 'left', 'right', 'center', 'justify'],
};

/** Finds on the screen what a browser lets pass, and a phone ignores or crashes on. */
export function findBrowserOnly(): string[] {
  const found = drawnViews().flatMap((view) => [
    ...(ownText(view) && !view.type.includes('Text') ? [`text outside <Text>: "${ownText(view)}"`] : []),
    ...[view.props.style, view.props.contentContainerStyle]
      .flatMap((style) => Object.entries(StyleSheet.flatten(style) ?? {}))
      .filter(([name, value]) => !isPhoneStyle(name, value))
      .map(([name, value]) => `style ${name}: ${value}`),
  ]);
  return [...new Set(found)];
}

function isPhoneStyle(name: string, value: unknown): boolean {
  if (!(name in KNOWN_STYLES)) return HARMLESS_STYLES.includes(name);
  if (typeof value !== 'string') return !Number.isNaN(value);
  return LENGTHS.test(name) ? PHONE_LENGTH.test(value) : (PHONE_WORDS[name]?.includes(value) ?? true);
}
