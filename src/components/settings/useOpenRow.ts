import { useState } from 'react';

/** Lets one unfolding row of the screen be open at a time. */
export function useOpenRow() {
  const [open, setOpen] = useState<string | null>(null);
  return {
    /** The properties of the row with this name. */
    rowOf: (name: string) => ({
      expanded: open === name,
      onToggle: () => setOpen(open === name ? null : name),
    }),
    closeRow: () => setOpen(null),
  };
}

export type OpenRow = ReturnType<typeof useOpenRow>;
