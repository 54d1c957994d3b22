import type { SecureStorage } from './contract';

// A page has no key store. The next best: every value is sealed with a key that the browser keeps and never hands out,
// so a copy of the profile's files or a glance at the developer tools shows no token.

const DB_NAME = 'halvorex-secure';
const KEYS = 'keys';
const VALUES = 'values';
const MASTER = 'master';

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

function promised<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

/** A request that succeeded may still come to nothing: the browser looks for space only when the whole is written. */
function written(db: IDBDatabase, name: string, write: (store: IDBObjectStore) => void): Promise<void> {
  return new Promise((resolve, reject) => {
    const transaction = db.transaction(name, 'readwrite');
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
    write(transaction.objectStore(name));
  });
}

async function openVault(): Promise<{ db: IDBDatabase; key: CryptoKey }> {
  const request = indexedDB.open(DB_NAME, 1);
  request.onupgradeneeded = () => {
    request.result.createObjectStore(KEYS);
    request.result.createObjectStore(VALUES);
  };
  const db = await promised(request);
  // The browser closes it on a full disk, among others. The next call opens it anew.
  db.onclose = () => {
    vault = null;
  };
  let key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  // Reading and adding in one transaction: two starting tabs can't end up with two keys.
  await written(db, KEYS, (keys) => {
    const stored: IDBRequest<CryptoKey | undefined> = keys.get(MASTER);
    stored.onsuccess = () => {
      if (stored.result) key = stored.result;
      else keys.add(key, MASTER);
    };
  });
  return { db, key };
}

let vault: ReturnType<typeof openVault> | null = null;
function getVault() {
  vault ??= openVault().catch((error) => {
    vault = null;
    throw error;
  });
  return vault;
}

export const secureStorage: SecureStorage = {
  async get(name) {
    const { db, key } = await getVault();
    const sealed: Sealed | undefined = await promised(db.transaction(VALUES).objectStore(VALUES).get(name));
    if (!sealed) return null;
    const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: sealed.iv }, key, sealed.data);
    return new TextDecoder().decode(plain);
  },
  async set(name, value) {
    const { db, key } = await getVault();
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(value));
    await written(db, VALUES, (values) => values.put({ iv, data }, name));
  },
  async remove(name) {
    const { db } = await getVault();
    await written(db, VALUES, (values) => values.delete(name));
  },
};
