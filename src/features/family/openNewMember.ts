import { openScreen } from '@/shell/navigation/openScreen';

export function openNewMember(): void {
  openScreen('/family/member/new');
}
