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

async function openVault(): Promise<{ db: IDBDatabase; key: CryptoKey }> {
  const request = indexedDB.open(DB_NAME, 1);
  request.onupgradeneeded = () => {
    request.result.createObjectStore(KEYS);
    request.result.createObjectStore(VALUES);
  };
  const db = await promised(request);
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  // Reading and adding in one transaction: two starting tabs can't end up with two keys.
  const keys = db.transaction(KEYS, 'readwrite').objectStore(KEYS);
  const stored: CryptoKey | undefined = await promised(keys.get(MASTER));
  if (stored) return { db, key: stored };
  await promised(keys.add(fresh, MASTER));
  return { db, key: fresh };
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
    await promised(db.transaction(VALUES, 'readwrite').objectStore(VALUES).put({ iv, data }, name));
  },
  async remove(name) {
    const { db } = await getVault();
    await promised(db.transaction(VALUES, 'readwrite').objectStore(VALUES).delete(name));
  },
};
