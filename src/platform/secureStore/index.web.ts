import type { SecureStore } from './types';

const items = new Map<string, string>();

export const secureStore: SecureStore = {
  get: async (name) => items.get(name) ?? null,
  set: async (name, value) => void items.set(name, value),
  delete: async (name) => void items.delete(name),
};
