const MOST_KEYS = 200;

/** Remembers what was dealt with lately; the oldest goes first. */
export interface RecentKeys {
  has(key: string): boolean;
  add(key: string): void;
  forget(key: string): void;
}

export function createRecentKeys(): RecentKeys {
  const keys = new Set<string>();
  return {
    has: (key) => keys.has(key),
    add(key) {
      keys.add(key);
      const [oldest] = keys;
      if (keys.size > MOST_KEYS) keys.delete(oldest);
    },
    forget: (key) => void keys.delete(key),
  };
}
