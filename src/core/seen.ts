import { secureStorage } from '#/platform/storage/secureStorage';

const seenKey = (id: string) => `halvorex.seen.${id}`;
const dayKey = (id: string) => `halvorex.seenday.${id}`;

export const hasSeen = (id: string) => holds(seenKey(id), '1');
export const markSeen = (id: string) => keep(seenKey(id), '1');
export const seenToday = (id: string) => holds(dayKey(id), today());
export const markToday = (id: string) => keep(dayKey(id), today());

async function holds(key: string, value: string): Promise<boolean> {
  try {
    return (await secureStorage.get(key)) === value;
  } catch {
    return false;
  }
}

async function keep(key: string, value: string): Promise<void> {
  // A lost marker only means that the hint shows once more.
  await secureStorage.set(key, value).catch(() => undefined);
}

function today(): string {
  const now = new Date();
  const two = (part: number) => String(part).padStart(2, '0');
  return `${String(now.getFullYear()).padStart(4, '0')}-${two(now.getMonth() + 1)}-${two(now.getDate())}`;
}
