import type { DownloadOptions } from './contract';

/** A browser would wait for ever for the rest of a file that has stopped coming, as when the signal went. */
const SILENCE_MS = 30_000;

export async function download(url: string, { headers, onProgress }: DownloadOptions = {}): Promise<Blob> {
  const abort = new AbortController();
  const abortLater = () => setTimeout(() => abort.abort(), SILENCE_MS);
  let silence = abortLater();
  try {
    const response = await fetch(url, { headers, signal: abort.signal });
    if (!response.ok || !response.body) throw new Error(`Download failed with status ${response.status}`);
    const total = Number(response.headers.get('content-length'));
    let received = 0;
    const counted = response.body.pipeThrough(
      new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
        transform(chunk, controller) {
          clearTimeout(silence);
          silence = abortLater();
          received += chunk.byteLength;
          if (total > 0) onProgress?.(received / total);
          controller.enqueue(chunk);
        },
      }),
    );
    return await new Response(counted).blob();
  } finally {
    clearTimeout(silence);
  }
}
