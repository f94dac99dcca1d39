import { expect, it } from 'vitest';
import { mapFormToBackendCatalogForm } from './catalogForm';

it.each([
  [' syrup ', 'SYRUP', ''],
  ['nasal wash', 'TABLET', 'NASAL WASH'],
  ['', 'TABLET', ''],
])('%j is a %s in the server catalogue', (form, formType, formDescription) => {
  expect(mapFormToBackendCatalogForm(form)).toEqual({ formType, formDescription });
});
