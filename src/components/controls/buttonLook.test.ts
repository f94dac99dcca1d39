/*
 * Checks the look of buttons as plain values, without rendering anything. A helper runs
 * `buttonColors` into `buttonEdges`, as the edges depend on the colours of the variant. Most
 * expected colours are read from the palette, so these cases fail when a rule changes, not when a
 * shade does.
 */
import { describe, expect, it } from 'vitest';
import { darkPalette, lightPalette } from '@/design/palettes';
import { type ButtonVariant, buttonColors, buttonEdges, buttonShadow } from './buttonLook';

const { glass, primary, outlineVariant } = lightPalette;

/**
 * Works out `raised` itself, because `buttonEdges` does not know about `disabled`: a ghost and a
 * disabled button lie flat. The inner space is fixed at 16.
 */
function edges(variant: ButtonVariant, state: { disabled?: boolean; focused?: boolean }) {
  const raised = variant !== 'ghost' && !state.disabled;
  const look = buttonColors(variant, lightPalette);
  return buttonEdges(look, { raised, focused: state.focused ?? false }, lightPalette, 16);
}

describe('buttonEdges', () => {
  it.each([
    [
      'a raised button has a lit top and a bevel',
      'primary',
      {},
      {
        borderWidth: 1,
        borderColor: primary,
        borderTopColor: glass.bevelHighlight,
        borderBottomWidth: 2,
        borderBottomColor: glass.bevelShadow,
      },
    ],
    [
      'a disabled one without a side colour has no edge',
      'primary',
      { disabled: true },
      { borderWidth: 0, borderBottomWidth: 0 },
    ],
    [
      'an outline has no bevel',
      'outline',
      {},
      {
        borderWidth: 1,
        borderTopColor: glass.rimLight,
        borderBottomWidth: 1,
        borderBottomColor: outlineVariant,
      },
    ],
    [
      'a disabled outline keeps its plain edge',
      'outline',
      { disabled: true },
      { borderWidth: 1, borderTopColor: outlineVariant, borderBottomWidth: 1 },
    ],
    ['a ghost has none', 'ghost', {}, { borderWidth: 0, borderBottomWidth: 0 }],
  ] as const)('%s', (_case, variant, state, expected) => {
    // Compares only the keys that a case lists; further ones, such as the padding, may differ.
    expect(edges(variant, state)).toMatchObject(expected);
  });

  it('replaces every edge by the focus ring, without making the button wider', () => {
    for (const variant of ['primary', 'outline', 'ghost'] as const) {
      const [resting, focused] = [edges(variant, {}), edges(variant, { focused: true })];
      // Stricter than the table above: a top or bottom edge left over from the resting look would
      // fail here, as it would cover part of the ring.
      expect(focused).toEqual({
        borderWidth: 2,
        borderColor: glass.focusRing,
        paddingHorizontal: expect.any(Number),
      });
      // Border plus padding on one side. A ghost goes from 0 + 16 to 2 + 14, the other two from 1
      // + 16 to 2 + 15.
      const width = (style: typeof resting) => Number(style.borderWidth) + Number(style.paddingHorizontal);
      expect(width(focused)).toBe(width(resting));
    }
  });
});

it('casts the deep shadow only for a primary button that can be pressed', () => {
  expect(buttonShadow('primary', false)).toBe('md');
  expect(buttonShadow('primary', true)).toBe('sm');
  expect(buttonShadow('danger', false)).toBe('sm');
  expect(buttonShadow('ghost', false)).toBe('none');
});

// The side colour of this variant is written out for each mode instead of being read from the
// palette.
it('gives the danger button edges of its own in the dark theme', () => {
  expect(buttonColors('danger', darkPalette).side).not.toBe(buttonColors('danger', lightPalette).side);
});
