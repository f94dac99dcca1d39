import type { CourseDraft, LocalStorageAdapter } from '@/data/localDatabase/types';
import type { OutboxMutation } from '@/domain/records/outbox';

/** Keeps everything as text, as a database does: nothing that a test changes later reaches it. */
export function createMemoryStorage(): LocalStorageAdapter {
  const states = new Map<string, string>();
  const outboxes = new Map<string, Map<string, OutboxMutation>>();
  let drafts: CourseDraft[] = [];
  const outboxOf = (accountId: string) => {
    const outbox = outboxes.get(accountId) ?? new Map<string, OutboxMutation>();
    outboxes.set(accountId, outbox);
    return outbox;
  };

  const storage: LocalStorageAdapter = {
    engine: 'sqlite',
    getStorageSecurityStatus: async () => ({
      mode: 'memory',
      encryptedAtRest: false,
      keyBackend: 'none',
      cipherVersion: null,
      databaseName: '',
      isolatedSandbox: false,
    }),
    async loadAccountState(accountId) {
      const text = states.get(accountId);
      return text ? JSON.parse(text) : null;
    },
    async saveAccountState(accountId, state) {
      states.set(accountId, JSON.stringify(state));
    },
    listOutbox: async (accountId) => [...outboxOf(accountId).values()].map((mutation) => ({ ...mutation })),
    async enqueueOutbox(accountId, mutation) {
      outboxOf(accountId).set(mutation.clientMutationId, { ...mutation });
    },
    async saveChanges(accountId, mutations, state) {
      states.set(accountId, JSON.stringify(state));
      for (const mutation of mutations) outboxOf(accountId).set(mutation.clientMutationId, { ...mutation });
    },
    async removeOutboxIds(accountId, ids) {
      for (const id of ids) outboxOf(accountId).delete(id);
    },
    async listDrafts(accountId) {
      const own = drafts.filter((draft) => draft.accountId === accountId);
      return own.sort((a, b) => b.updatedAtMs - a.updatedAtMs).map((draft) => ({ ...draft }));
    },
    async saveDraft(draft) {
      drafts = [...drafts.filter(({ draftId }) => draftId !== draft.draftId), { ...draft }];
    },
    async deleteDraft(accountId, draftId) {
      drafts = drafts.filter((draft) => draft.accountId !== accountId || draft.draftId !== draftId);
    },
    async clearAccount(accountId) {
      states.delete(accountId);
      outboxes.delete(accountId);
      drafts = drafts.filter((draft) => draft.accountId !== accountId);
    },
    async wipeAndRotateStorage() {
      states.clear();
      outboxes.clear();
      drafts = [];
    },
    tryImportLegacyDb: async () => null,
  };
  return storage;
}
