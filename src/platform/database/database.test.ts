import { expect, it } from 'vitest';
import { databaseExists, deleteDatabase, openDatabase } from './index';

const key = 'ab'.repeat(32);

it('keeps an encrypted file that opens again only with its key', async () => {
  const first = await openDatabase('family.db', { keyHex: key });
  await first.exec('CREATE TABLE notes (id INTEGER PRIMARY KEY, text TEXT)');
  expect(await first.run('INSERT INTO notes (text) VALUES (?)', ['tablet'])).toBe(1);
  await first.close();

  await expect(openDatabase('family.db', { keyHex: 'cd'.repeat(32) })).rejects.toThrow(
    'file is not a database',
  );
  await expect(openDatabase('family.db')).rejects.toThrow('file is not a database');

  const again = await openDatabase('family.db', { keyHex: key });
  expect(await again.all('SELECT text FROM notes')).toEqual([{ text: 'tablet' }]);
  await again.close();

  expect(await databaseExists('family.db')).toBe(true);
  await deleteDatabase('family.db');
  expect(await databaseExists('family.db')).toBe(false);
});
