import type { CareEvent } from '@/domain/records/care';
import { useKalvioStore } from '@/store/useKalvioStore';

interface Words {
  done: string;
  returned?: string;
}

/** Marks an event done or plans it again, and says so. The store itself says when a repeating one is due next. */
export async function toggleDone(event: CareEvent, { done, returned }: Words): Promise<void> {
  const { toggleCareEventDone, showToast } = useKalvioStore.getState();
  if (!(await toggleCareEventDone(event.id))) return;
  if (event.status === 'DONE') {
    if (returned) showToast(returned);
  } else if (!event.repeatDays) showToast(done);
}
