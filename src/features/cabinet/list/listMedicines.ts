import { searchableText } from '@/domain/cabinet/courseNames';
import type { MedicineFacts } from '../medicineFacts';

export type CabinetListFilter = 'ALL' | 'LOW' | 'EXPIRING' | 'ARCHIVED' | `MEMBER:${string}`;

/**
 * Narrows the cabinet to what is looked for, in the order in which it is kept.
 *
 * 1. Archived medicines are in the archive and nowhere else.
 * 2. What is searched for may stand anywhere in the medicine's names and its maker.
 * 3. A member's medicines are those that he owns and those that his courses draw on.
 */
export function listMedicines(
  cabinet: readonly MedicineFacts[],
  filter: CabinetListFilter,
  search: string,
): MedicineFacts[] {
  const query = searchableText(search);
  return cabinet.filter(
    (facts) =>
      Boolean(facts.medicine.isArchived) === (filter === 'ARCHIVED') &&
      (query === '' || isFoundBy(query, facts)) &&
      passes(filter, facts),
  );
}

function isFoundBy(query: string, { medicine }: MedicineFacts): boolean {
  const { name, strengthText, composition, inn, manufacturer } = medicine;
  return [name, strengthText, composition, inn, manufacturer].some((text) =>
    searchableText(text).includes(query),
  );
}

function passes(filter: CabinetListFilter, facts: MedicineFacts): boolean {
  switch (filter) {
    case 'ALL':
    case 'ARCHIVED':
      return true;
    case 'LOW':
      return facts.stock.isLow;
    case 'EXPIRING':
      return facts.isExpired || facts.isExpiring;
    default: {
      const memberId = filter.slice('MEMBER:'.length);
      const users = [
        ...(facts.medicine.ownerMemberIds ?? []),
        ...facts.consumers.map((consumer) => consumer.memberId),
      ];
      return users.includes(memberId);
    }
  }
}
