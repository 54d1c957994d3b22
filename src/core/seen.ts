import { asFlag, asText, stored } from './stored';

// A lost marker only means that the hint shows once more.
const seen = (id: string) => stored(`halvorex.seen.${id}`, asFlag);
const seenDay = (id: string) => stored(`halvorex.seenday.${id}`, asText);

export const hasSeen = (id: string) => seen(id).read();
export const markSeen = (id: string) => seen(id).write(true);
export const seenToday = async (id: string) => (await seenDay(id).read()) === today();
export const markToday = (id: string) => seenDay(id).write(today());

function today(): string {
  const now = new Date();
  const two = (part: number) => String(part).padStart(2, '0');
  return `${String(now.getFullYear()).padStart(4, '0')}-${two(now.getMonth() + 1)}-${two(now.getDate())}`;
}
