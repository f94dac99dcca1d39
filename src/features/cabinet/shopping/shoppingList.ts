import type { LocaleCode } from '@/core/languages';
import { type TextOptions, tCore } from '@/core/texts';
import type { ShoppingItem } from '@/domain/records/cabinet';
import type { FamilyMember } from '@/domain/records/member';
import type { ShoppingActions, StoreData } from '@/store/storeState';

function report(locale: LocaleCode, values?: TextOptions<'report'>): TextOptions<'report'> {
  return { ...values, ns: 'report', lng: locale };
}

/** What was moved into the cabinet stays in the family's records, but is no longer on the list. */
export function openItems(items: readonly ShoppingItem[]): ShoppingItem[] {
  return items.filter((item) => !item.isTransferred);
}

export function isUrgent({ reason }: ShoppingItem): boolean {
  return reason === 'URGENT' || reason === 'RUNNING_LOW';
}

/** "Ibuprofen · 2 pk (×30)" */
export function itemTitle({ name, packCount, packSize }: ShoppingItem, locale: LocaleCode): string {
  return `${name} · ${tCore('shopping.packMeta', report(locale, { packCount, packSize }))}`;
}

/** Says for whom it is bought or that nobody else sees it, and what was noted. */
export function itemDetails(
  { memberIds, note, visibility }: ShoppingItem,
  members: readonly FamilyMember[],
  locale: LocaleCode,
): string {
  const names = (memberIds ?? []).flatMap((id) => members.find((member) => member.id === id)?.name ?? []);
  const whose =
    names.length > 0
      ? tCore('shopping.forMembers', report(locale, { names: names.join(', ') }))
      : tCore('shopping.sharedCabinet', report(locale));
  const onlyYou = tCore('memberDetail.onlyYouTag', { ns: 'family', lng: locale });
  return [visibility === 'PRIVATE' ? onlyYou : whose, note].filter(Boolean).join(' · ');
}

/** Writes the list as a text to send, in the order in which it is kept. */
export function shareText(items: readonly ShoppingItem[], spaceName: string, locale: LocaleCode): string {
  return [
    `${tCore('shopping.shareTitle', report(locale))} (${spaceName}):`,
    ...items.map((item) => `${item.isPurchased ? '☑' : '☐'} ${itemTitle(item, locale)}`),
  ].join('\n');
}

/** Moves what was bought into the cabinet, one after the other. Answers how much of it is there now. */
export async function moveToCabinet(
  bought: readonly ShoppingItem[],
  getState: () => Pick<StoreData, 'snapshot'> & Pick<ShoppingActions, 'transferShoppingToCabinet'>,
): Promise<number> {
  for (const { id } of bought) await getState().transferShoppingToCabinet(id);
  const { shoppingItems } = getState().snapshot;
  return bought.filter(({ id }) => shoppingItems.some((item) => item.id === id && item.isTransferred)).length;
}
