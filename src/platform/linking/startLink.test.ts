import { expect, it } from 'vitest';
import { createStartLink } from './startLink';

const INVITATION = 'https://kalvio.example/join/FAM-1';
const INTAKE = 'kalvio://intake/1';

interface Start {
  /** The link with which the task began. */
  task?: string;
  /** One that was pressed while the app was closed, but its task still there. */
  pressed?: string;
  /** The code starts anew, or another activity does, in the process that runs. */
  inSameProcess?: 'code' | 'activity';
  opens: string | null;
}

it.each<[string, Start[]]>([
  [
    'a task that is restored again and again',
    [
      { task: INVITATION, opens: INVITATION },
      { task: INVITATION, opens: null },
      { task: INVITATION, opens: null },
    ],
  ],
  [
    'the same link, pressed again after a start without one',
    [{ task: INVITATION, opens: INVITATION }, { opens: null }, { task: INVITATION, opens: INVITATION }],
  ],
  [
    'another link, pressed in the old task',
    [
      { task: INVITATION, opens: INVITATION },
      { task: INVITATION, pressed: INTAKE, opens: INTAKE },
      { task: INVITATION, opens: null },
    ],
  ],
  [
    'code that starts anew',
    [
      { task: INVITATION, opens: INVITATION },
      { task: INVITATION, inSameProcess: 'code', opens: null },
      { task: INVITATION, opens: null },
    ],
  ],
  [
    'the same link, pressed again while the process lives',
    [
      { task: INVITATION, opens: INVITATION },
      { task: INVITATION, inSameProcess: 'activity', opens: INVITATION },
    ],
  ],
])('a link counts once: %s', async (_, starts) => {
  const items = new Map<string, string>();
  const store = {
    get: async (name: string) => items.get(name) ?? null,
    set: async (name: string, value: string) => void items.set(name, value),
    delete: async (name: string) => void items.delete(name),
  };
  let task: string | null = null;
  let newest: string | null = null;
  const source = {
    getNewest: () => newest,
    forgetNewest() {
      newest = null;
    },
    getOfTask: async () => task,
  };
  const startCode = () => createStartLink(source, store);
  let readLink = startCode();

  for (const [index, { task: link = null, pressed, inSameProcess, opens }] of starts.entries()) {
    task = link;
    if (inSameProcess !== 'code') newest = pressed ?? link;
    if (inSameProcess !== 'activity') readLink = startCode();
    expect(await readLink(), `start ${index + 1}`).toBe(opens);
  }
});
