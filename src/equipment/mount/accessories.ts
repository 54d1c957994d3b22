import { api } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { share } from '#/platform/sharing/share';
import { cache } from '#/platform/storage/files';

export interface PhoneMountVariant {
  hand: 'r' | 'l';
  model_url: string;
  stl_url: string;
  stl_filename: string;
}

/** Null when the server gives no answer or refuses. */
export const phoneMountAccessory = () =>
  api.get<{ variants: PhoneMountVariant[] }>('/accessories/phone-mount').catch(() => null);

export type ShareResult = { ok: true } | { ok: false; reason: 'download' | 'error' };

export async function shareStlFromUrl(url: string, fileName: string, title: string): Promise<ShareResult> {
  // The name comes from the server and must not lead out of the folder.
  const name = fileName.split(/[\\/]/).pop()?.replace(/^\.+/, '') || 'model.stl';
  try {
    await cache.download(url, name);
  } catch {
    return { ok: false, reason: 'download' };
  }
  try {
    await share.file({ path: name, from: 'cache', name, mimeType: 'model/stl', title });
    return { ok: true };
  } catch (error) {
    logError('phonemount.share', error);
    return { ok: false, reason: 'error' };
  }
}
