import { cache, documents } from '#/platform/storage/files';
import type { Share } from './contract';

// Its type claims that every browser has it.
const canShare = Boolean(navigator.share as unknown);

async function offer(data: ShareData): Promise<boolean> {
  try {
    await navigator.share(data);
    return true;
  } catch (error) {
    if ((error as DOMException).name === 'AbortError') return false;
    throw error;
  }
}

function download(file: File): true {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
  return true;
}

export const share: Share = {
  async text(message) {
    if (canShare) return (await offer({ text: message })) ? 'shared' : 'dismissed';
    await navigator.clipboard.writeText(message);
    return 'copied';
  },
  async file({ path, from, name, mimeType }) {
    const store = from === 'cache' ? cache : documents;
    const bytes = new Uint8Array(await store.readBytes(path));
    const file = new File([bytes], name, { type: mimeType });
    if (!navigator.canShare?.({ files: [file] })) return download(file);
    try {
      return await offer({ files: [file] });
    } catch (error) {
      // The sheet opens only just after a tap: not under a finger that is still down, nor for a file that took long.
      if ((error as DOMException).name === 'NotAllowedError') return download(file);
      throw error;
    }
  },
};
