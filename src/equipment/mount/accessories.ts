import * as v from 'valibot';
import { api } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { soundItems } from '#/core/schema';
import { share } from '#/platform/sharing/share';
import { cache } from '#/platform/storage/files';

const variantSchema = v.object({
  hand: v.picklist(['r', 'l']),
  model_url: v.string(),
  stl_url: v.string(),
  stl_filename: v.fallback(v.string(), ''),
});

export type PhoneMountVariant = v.InferOutput<typeof variantSchema>;

const mountAnswer = v.object({ variants: soundItems(variantSchema) });

/** None when the server gives no usable answer or refuses. */
export const phoneMountVariants = () =>
  api
    .get('/accessories/phone-mount')
    .then((answer) => v.parse(mountAnswer, answer).variants)
    .catch((): PhoneMountVariant[] => []);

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
