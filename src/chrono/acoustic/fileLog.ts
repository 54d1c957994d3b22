import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { runExclusive } from '#/core/exclusive';
import { documents } from '#/platform/storage/files';
import { type ChronoEvent, setChronoSink, traceRecord } from './trace';

const FOLDER = 'chrono-logs';
const KEPT_FILES = 8;
const BUFFER_CHARS = 32_768;

/** `broken` once it is known that the file could not be made. */
let current: { path: string; broken: boolean } | null = null;
let buffer = '';
let installed = false;

/** The files are written later than the events happen, but in their order. */
const inTurn = <Result>(job: () => Promise<Result>) => runExclusive(FOLDER, job);
const currentPath = () => (current?.broken === false ? current.path : null);

/** Newest first: a name begins with its time. */
const logNames = async () =>
  (await documents.list(FOLDER))
    .filter((name) => name.endsWith('.ndjson'))
    .sort()
    .reverse();

function flush(): Promise<void> {
  const file = current;
  const text = buffer;
  buffer = '';
  return inTurn(async () => {
    if (file && !file.broken && text) await documents.appendText(file.path, text);
  }).catch((error) => logError('chrono_log_write', error));
}

/** Spares `newName` even when the clock has been set back. */
async function prune(newName: string): Promise<void> {
  const others = (await logNames()).filter((name) => name !== newName);
  for (const name of others.slice(KEPT_FILES - 1)) await documents.remove(`${FOLDER}/${name}`).catch(() => {});
}

function rotate(label: string): void {
  void flush();
  const at = new Date().toISOString();
  const name = `chrono-${at.replace(/[:.]/g, '-')}-${(label || 'run').replace(/[^\w-]/g, '').slice(0, 24)}.ndjson`;
  const file = { path: `${FOLDER}/${name}`, broken: false };
  const record = traceRecord();
  const head = { k: 'run', label, at, rawRateHz: conf.chronograph.stream.rawRateHz };
  current = file;
  inTurn(async () => {
    try {
      await documents.writeText(file.path, `${JSON.stringify(head)}\n`);
    } catch (error) {
      file.broken = true;
      return logError('chrono_log_rotate', error);
    }
    record.logPath = file.path;
    await prune(name);
  }).catch((error) => logError('chrono_log_prune', error));
}

function write(event: ChronoEvent): void {
  try {
    if (event.k === 'reset') rotate(String(event.label ?? 'run'));
    else if (currentPath()) {
      buffer += `${JSON.stringify(event)}\n`;
      if (buffer.length >= BUFFER_CHARS || (event.k === 'mark' && event.done === true)) void flush();
    }
  } catch (error) {
    logError('chrono_log_append', error);
  }
}

async function files() {
  const entry = async (name: string) => ({ name, size: await documents.size(`${FOLDER}/${name}`) });
  return inTurn(async () => Promise.all((await logNames()).map(entry))).catch((error) => [String(error)]);
}

/** Only the last segment of the name counts, so that nothing outside the folder can be read. */
async function read(name: string): Promise<string> {
  await flush();
  const lastSegment = name.split(/[/\\]|%2f|%5c/i).pop();
  return documents.readText(`${FOLDER}/${lastSegment}`).catch(String);
}

const chronoLog = { files, read, path: currentPath, flush };
export type ChronoLog = typeof chronoLog;

/** From now on each run of the chronograph leaves a file, which a debugging console can read through `__chronoLog`. */
export function installChronoFileLog(): void {
  if (installed) return;
  installed = true;
  setChronoSink(write);
  Object.assign(globalThis, { __chronoLog: chronoLog });
}
