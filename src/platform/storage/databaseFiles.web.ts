// @ts-expect-error: the package has no types for it.
import { AccessHandlePoolVFS } from '../../../node_modules/expo-sqlite/web/wa-sqlite/AccessHandlePoolVFS.js';

// `metro.config.js` gives this to expo-sqlite's worker in place of the package's own file. What the browser refuses there,
// as on a full disk, must reach SQLite as a code. Thrown through its WebAssembly, it leaves the statement open: nothing
// written later is committed, and the file may end up corrupt.

type Files = Record<string, (...args: unknown[]) => number>;

const FULL = 13;
const REFUSED = { jRead: 266, jWrite: 778, jSync: 1034, jTruncate: 1546, jFileSize: 1802, jDelete: 2570, jClose: 4106 };

/** A number that SQLite gives to no file. */
const DELETED = -1;

const files: Files = AccessHandlePoolVFS.prototype;
const { jDelete, jTruncate, jWrite } = files;

/** By deleting the journal SQLite commits. Emptying it first does that in one step, whatever becomes of the rest. */
files.jDelete = function (this: Files, name, syncDir) {
  const answer = new DataView(new ArrayBuffer(4));
  this.jAccess(name, 0, answer);
  if (!answer.getInt32(0, true)) return 0;
  this.jOpen(name, DELETED, 0, answer);
  jTruncate.call(this, DELETED, 0);
  try {
    jDelete.call(this, name, syncDir);
  } catch {}
  return 0;
};

/** A browser need not throw on a full disk: it may just write less than it was given. */
files.jWrite = function (this: Files, ...args) {
  return jWrite.apply(this, args) && FULL;
};

for (const [name, code] of Object.entries(REFUSED)) {
  const method = files[name];
  files[name] = function (this: Files, ...args) {
    try {
      return method.apply(this, args);
    } catch (error) {
      console.error(error);
      return (error as DOMException).name === 'QuotaExceededError' ? FULL : code;
    }
  };
}

export { AccessHandlePoolVFS };
