import { expect, it } from 'vitest';
import { isSameMedicine } from './sameMedicine';

it.each([
  ['Paracetmol', '', 'Paracetamol', '500 mg', true],
  ['Нурофен 200 мг', '', 'нурофен', '200 мг', true],
  ['Vitamin D3', '', 'Vitamin D3 · 2000 IU', '', true],
  ['Nurofen 400 mg', '', 'Nurofen', '200 mg', false],
  ['Euthyrox 50', '', 'Euthyrox 75', '', false],
  ['Nurofen Forte', '', 'Nurofen', '200 mg', false],
  ['Prednisone', '', 'Prednisolone', '', false],
  ['', '', 'Nurofen', '', false],
])('"%s" (%s) and "%s" (%s) are one medicine: %s', (name, strength, other, otherStrength, expected) => {
  expect(isSameMedicine({ name, strength }, { name: other, strength: otherStrength })).toBe(expected);
});
