import { searchOfflineMedicines } from '@/features/scanner/catalogue/searchOfflineMedicines';
import { bench } from './measure';

bench('scanner', [
  {
    name: 'a catalogue search',
    // Two letters that occur in hundreds of rows, which must all be ranked.
    prepare: () => () => searchOfflineMedicines('ан'),
  },
]);
