import { reloadAsync } from 'expo-updates';
import { expect, it, vi } from 'vitest';
import { openDatabase } from '../database/index.ts';
import { otaUpdates } from './index.ts';

const calls = vi.hoisted((): string[] => []);
const note = vi.hoisted(() => async (call: string) => {
  await new Promise((resolve) => setTimeout(resolve, 1));
  calls.push(call);
});
vi.mock('expo-file-system', () => ({}));
vi.mock('expo-sqlite', () => ({ openDatabaseAsync: async () => ({ execAsync: note, runAsync: note }) }));
vi.mock('expo-updates', () => ({ reloadAsync: vi.fn(() => note('restart')) }));

it('restarts between two transactions, never within one', async () => {
  const database = await openDatabase('family.db');
  const save = () => database.transaction(({ run }) => run('INSERT'));
  calls.length = 0;

  vi.mocked(reloadAsync).mockRejectedValueOnce(new Error('No update'));
  await expect(otaUpdates.reload()).rejects.toThrow('No update');
  void save();
  void otaUpdates.reload();
  void save();
  await vi.waitUntil(() => calls.includes('restart'));
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(calls).toEqual(['BEGIN', 'INSERT', 'COMMIT', 'restart']);
});
