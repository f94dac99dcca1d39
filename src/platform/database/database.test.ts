import { afterEach, expect, it } from 'vitest';
import { databaseExists, deleteDatabaseFiles, openDatabase } from './index';

const keyHex = 'ab'.repeat(32);
const otherKeyHex = 'cd'.repeat(32);

afterEach(() => deleteDatabaseFiles('family.db'));

it('keeps an encrypted file that opens again only with its key', async () => {
  const first = await openDatabase('family.db', { keyHex });
  expect(first.cipherVersion).toBeTruthy();
  await first.exec('CREATE TABLE notes (text TEXT, at INTEGER)');
  expect(await first.run('INSERT INTO notes VALUES (?, ?)', ['tablet', 1_790_000_000_000])).toBe(1);
  await first.close();
  await expect(first.all('SELECT * FROM notes')).rejects.toThrow('closed');

  await expect(openDatabase('family.db', { keyHex: otherKeyHex })).rejects.toThrow('file is not a database');
  await expect(openDatabase('family.db')).rejects.toThrow('file is not a database');
  await expect(openDatabase('family.db', { keyHex: `${keyHex}'; DROP` })).rejects.toThrow('Invalid');

  const again = await openDatabase('family.db', { keyHex });
  expect(await again.all('SELECT * FROM notes')).toEqual([{ text: 'tablet', at: 1_790_000_000_000 }]);
  expect(await again.first('SELECT * FROM notes WHERE text = ?', ['syrup'])).toBeNull();
  await again.close();
});

it('runs all statements of a transaction or none', async () => {
  const database = await openDatabase('family.db');
  await database.exec('CREATE TABLE notes (id INTEGER PRIMARY KEY, text TEXT)');
  await database.transaction((statements) => {
    statements.run('INSERT INTO notes VALUES (?, ?)', [1, 'tablet']);
    statements.run('INSERT INTO notes VALUES (?, ?)', [2, 'syrup']);
  });
  const failing = database.transaction((statements) => {
    statements.run('DELETE FROM notes');
    statements.run('INSERT INTO notes VALUES (?, ?)', [3, 'drops']);
    statements.run('INSERT INTO notes VALUES (?, ?)', [3, 'spray']);
  });
  await expect(failing).rejects.toThrow('UNIQUE');
  expect(await database.all('SELECT id FROM notes')).toEqual([{ id: 1 }, { id: 2 }]);
  await database.close();
});

it('tells that the disk is full, and goes on once there is room', async () => {
  const database = await openDatabase('family.db');
  await database.exec('CREATE TABLE notes (text TEXT); PRAGMA max_page_count = 4');
  const save = (length: number) =>
    database.transaction((statements) => {
      statements.run('DELETE FROM notes');
      statements.run('INSERT INTO notes VALUES (?)', ['x'.repeat(length)]);
    });
  await save(10);
  await expect(save(1_000_000)).rejects.toThrow('database or disk is full');
  expect(await database.all('SELECT length(text) AS length FROM notes')).toEqual([{ length: 10 }]);
  await save(20);
  await database.close();
});

it('finds and deletes files by name', async () => {
  expect(await databaseExists('family.db')).toBe(false);
  const database = await openDatabase('family.db');
  await database.exec('CREATE TABLE notes (text TEXT)');
  await database.close();
  expect(await databaseExists('family.db')).toBe(true);
  await deleteDatabaseFiles('family.db');
  expect(await databaseExists('family.db')).toBe(false);
});
