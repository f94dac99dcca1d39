import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { SlotStatus } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { aCourse, aMedicine, aMember, aSlot } from '../../../../tests/fixtures/smallFamily';
import { DesktopSlotInspector } from './DesktopSlotInspector';
import { LowStockAlertCard } from './LowStockAlertCard';

beforeEach(() => void syncI18nLocale('en'));

const anna = aMember({ id: 'anna', name: 'Anna Kowalski' });
const boris = aMember({ id: 'boris', name: 'Boris Kowalski', role: 'HELPER', isCurrentUser: false });
const misha = aMember({ id: 'misha', name: 'Misha', role: 'CHILD_NO_DEVICE', hasOwnDevice: false });

describe('DesktopSlotInspector', () => {
  function renderInspector(member: FamilyMember, status: SlotStatus) {
    const course = aCourse({ memberId: member.id, cabinetMedicineId: null, remainingUnits: 12 });
    const handlers = {
      onMarkTaken: vi.fn(),
      onSnooze: vi.fn(),
      onUndo: vi.fn(),
      onSkip: vi.fn(),
      onOpenDetails: vi.fn(),
      onRemind: vi.fn(),
    };
    render(
      <DesktopSlotInspector
        {...handlers}
        inspectedSlot={aSlot({ id: 'slot', memberId: member.id, status })}
        medsById={new Map([[course.id, course]])}
        membersById={new Map([anna, boris, misha].map((each) => [each.id, each]))}
        medications={[course]}
        cabinetMedicines={[]}
        currentUser={anna}
      />,
    );
    return handlers;
  }
  const actions = () => screen.getAllByRole('button').map((button) => button.getAttribute('aria-label'));

  it.each<{ whose: string; member: FamilyMember; status: SlotStatus; offered: string[] }>([
    {
      whose: "the viewer's",
      member: anna,
      status: 'UPCOMING',
      offered: ['Taken', 'Snooze intake', 'Details', 'Skip'],
    },
    { whose: "the viewer's", member: anna, status: 'MISSED', offered: ['Taken', 'Details', 'Skip'] },
    { whose: "the viewer's", member: anna, status: 'TAKEN', offered: ['Undo intake', 'Details'] },
    { whose: "a child's", member: misha, status: 'MISSED', offered: ['For Misha', 'Details', 'Skip'] },
    { whose: "another adult's", member: boris, status: 'DUE', offered: ['Remind', 'Details'] },
    { whose: "another adult's", member: boris, status: 'TAKEN', offered: ['Details'] },
  ])('offers what may be done with $whose intake that is $status', ({ member, status, offered }) => {
    renderInspector(member, status);
    expect(actions()).toEqual(offered.map((name) => `${name}, Paracetamol`));
  });

  it('reminds a member by name of the medicine', () => {
    const { onRemind } = renderInspector(boris, 'DUE');
    fireEvent.click(screen.getByRole('button', { name: 'Remind, Paracetamol' }));
    expect(onRemind.mock.calls).toEqual([
      [{ targetMemberName: 'Boris Kowalski', medicationName: 'Paracetamol', slotId: 'slot' }],
    ]);
  });
});

test('the notice of a low stock names who takes it, how much is left and for how long', () => {
  const onOpenCabinetItem = vi.fn();
  const cab = aMedicine({ id: 'cab', defaultDoseUnit: 'MG' });
  const show = (owner: FamilyMember | undefined, daysLeft: number | null) => (
    <LowStockAlertCard
      lowStockMed={{ cab, rem: 2.5, owner, daysLeft }}
      memberNameDisplayMode="AVATAR_ONLY"
      onOpenCabinetItem={onOpenCabinetItem}
    />
  );
  const { rerender } = render(show(anna, 2));
  const notice = screen.getByRole('button');
  expect(notice.textContent).toBe('Low stock: Paracetamol (Anna)2.5 tab. left — about 2 d supply');
  fireEvent.click(notice);
  expect(onOpenCabinetItem.mock.calls).toEqual([['cab']]);

  rerender(show(undefined, null));
  expect(notice.textContent).toBe('Low stock: Paracetamol2.5 tab. left');
});
