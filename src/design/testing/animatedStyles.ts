import { vi } from 'vitest';

/**
 * What the animation runtime needs to write styles into the page. It loads these functions with `require`, which the
 * test runner's modules do not have, and without them every animated component throws. A test of one begins with:
 *
 *     vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
 *       (await import('@/design/testing/animatedStyles')).loadWebUtils(),
 *     );
 */
export async function loadWebUtils(): Promise<object> {
  const styleSheet = 'react-native-web/dist/exports/StyleSheet';
  const { default: createReactDOMStyle } = await vi.importActual<{ default: unknown }>(
    `${styleSheet}/compiler/createReactDOMStyle`,
  );
  return { createReactDOMStyle, ...(await vi.importActual<object>(`${styleSheet}/preprocess`)) };
}
