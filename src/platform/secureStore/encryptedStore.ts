import type { SecureStore } from './types';

const DATABASE_NAME = 'kalvio-secure-store';
const ITEMS = 'items';
const KEYS = 'keys';
const KEY_NAME = 'items-v1';

interface EncryptedItem {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

/** Items in IndexedDB, encrypted with a key that the browser uses for this page but never hands out. */
export function createEncryptedStore(): SecureStore {
  let opening: Promise<{ database: IDBDatabase; key: CryptoKey }> | undefined;

  function forget() {
    opening = undefined;
  }

  function open() {
    opening ??= openStore(forget).catch((error) => {
      forget();
      throw error;
    });
    return opening;
  }

  return {
    async get(name) {
      const { database, key } = await open();
      const item: EncryptedItem | undefined = await read(database, ITEMS, name);
      if (!item) return null;
      // What the key does not open will never open: it is lost, as on a phone.
      const data = await crypto.subtle.decrypt(cipher(name, item.iv), key, item.data).catch(() => null);
      return data && new TextDecoder().decode(data);
    },
    async set(name, value) {
      const { database, key } = await open();
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const data = await crypto.subtle.encrypt(cipher(name, iv), key, new TextEncoder().encode(value));
      await write(database, ITEMS, (items) => items.put({ iv, data } satisfies EncryptedItem, name));
    },
    async delete(name) {
      const { database } = await open();
      await write(database, ITEMS, (items) => items.delete(name));
    },
  };
}

/** The name is part of what the key vouches for: an item copied under another name does not open. */
function cipher(name: string, iv: Uint8Array<ArrayBuffer>): AesGcmParams {
  return { name: 'AES-GCM', iv, additionalData: new TextEncoder().encode(name) };
}

/** A browser may close the connection by itself, after an error of the disk for one. */
async function openStore(onClose: () => void) {
  if (!crypto.subtle) throw new Error('The secure store needs a secure page (HTTPS or localhost)');
  const database = await connect(indexedDB).catch((error) => {
    if (error?.name !== 'UnknownError') throw error;
    return connect(renewAccess());
  });
  database.onclose = onClose;
  return { database, key: (await readKey(database)) ?? (await createKey(database)) };
}

function connect(databases: IDBFactory): Promise<IDBDatabase> {
  const request = databases.open(DATABASE_NAME, 1);
  request.onupgradeneeded = () => {
    request.result.createObjectStore(ITEMS);
    request.result.createObjectStore(KEYS);
  };
  return settled(request);
}

let frame: HTMLIFrameElement | undefined;

/**
 * When the process behind its databases ends, as an iPhone has it end in the background, Safari refuses them to the page
 * until that is loaded anew. A frame that is made since has them.
 */
function renewAccess(): IDBFactory {
  frame?.remove();
  frame = document.createElement('iframe');
  frame.hidden = true;
  document.body.append(frame);
  return frame.contentWindow?.indexedDB ?? indexedDB;
}

function readKey(database: IDBDatabase): Promise<CryptoKey | undefined> {
  return read(database, KEYS, KEY_NAME);
}

async function createKey(database: IDBDatabase): Promise<CryptoKey> {
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  try {
    await write(database, KEYS, (keys) => keys.add(key, KEY_NAME));
    return key;
  } catch (error) {
    // Another tab was faster: its key is the one that counts.
    const existing = await readKey(database);
    if (existing) return existing;
    throw error;
  }
}

/**
 * Safari keeps a page that was left as it stands. A transaction that would end only after its answer has come stays
 * open with it, and the app opened anew waits for it in vain: so each is ended with its request.
 */
function read<Item>(database: IDBDatabase, storeName: string, name: string): Promise<Item> {
  const transaction = database.transaction(storeName);
  const item = settled<Item>(transaction.objectStore(storeName).get(name));
  transaction.commit();
  return item;
}

/**
 * Waits until the change is on the disk, not only until the request has succeeded: the database's key is kept
 * here, and a power failure right after the first start must not take it from the family's data.
 */
function write(
  database: IDBDatabase,
  storeName: string,
  change: (store: IDBObjectStore) => IDBRequest,
): Promise<void> {
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(storeName, 'readwrite', { durability: 'strict' });
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
    change(transaction.objectStore(storeName));
    transaction.commit();
  });
}

function settled<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
