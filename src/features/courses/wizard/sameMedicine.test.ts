import { expect, it } from 'vitest';
import { isSameMedicine } from './sameMedicine';

it.each([
  ['Paracetmol', '', 'Paracetamol', '500 mg', true],
  ['Paractamol', '', 'Paracetamol', '', true],
  ['Parcaetamol', '', 'Paracetamol', '', true],
  ['Vitamin C', '', 'Vitamin D', '', false],
  ['Omega-3', '', 'Omega-6', '', false],
  ['Нурофен 200 мг', '', 'нурофен', '200 мг', true],
  ['Vitamin D3', '', 'Vitamin D3 · 2000 IU', '', true],
  // The first with a Cyrillic "В".
  ['Магне В6', '', 'Магне B6', '', true],
  ['Nurofen 400 mg', '', 'Nurofen', '200 mg', false],
  ['Euthyrox 50', '', 'Euthyrox 75', '', false],
  ['Nurofen for Misha', '', 'Nurofen', '100 mg/5 ml', true],
  ['Prednisone', '', 'Prednisolone', '', false],
  ['', '', 'Nurofen', '', false],
])('"%s" (%s) and "%s" (%s) are one medicine: %s', (name, strength, other, otherStrength, expected) => {
  expect(isSameMedicine({ name, strength }, { name: other, strength: otherStrength })).toBe(expected);
});
