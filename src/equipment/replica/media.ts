import { conf } from '#/core/conf';
import type { ImagePick } from '#/platform/media/contract';
import { documentPicker } from '#/platform/media/documentPicker';
import { images } from '#/platform/media/images';
import { documents } from '#/platform/storage/files';
import { random } from '#/platform/system/random';

// Replicas store these paths. Open them with `documents.url`.
const FOLDER = 'equipment/';
const OWN_FILE = /^equipment\/[\w-]+\.(webp|pdf)$/;

export interface PickedMedia {
  uri: string;
  kind: 'image' | 'pdf';
}

async function keep(uri: string, ending: 'webp' | 'pdf'): Promise<string> {
  const path = `${FOLDER}${random.uuid()}.${ending}`;
  await documents.importFrom(uri, path);
  return path;
}

// Each picker gives null when the user gave up or refused the permission, and rejects when the file could not be kept.

export async function pickPhoto(source: ImagePick['source']): Promise<string | null> {
  const picked = await images.pick({ source, format: 'webp', ...conf.equipment.photo });
  return picked && picked !== 'denied' ? keep(picked.uri, 'webp') : null;
}

export async function pickInvoicePhoto(source: ImagePick['source']): Promise<PickedMedia | null> {
  const uri = await pickPhoto(source);
  return uri ? { uri, kind: 'image' } : null;
}

export async function pickInvoiceDocument(): Promise<PickedMedia | null> {
  const picked = await documentPicker.pick(['application/pdf', 'image/*']);
  if (!picked) return null;
  const { uri, name, mimeType } = picked;
  if (mimeType?.includes('pdf') || name.toLowerCase().endsWith('.pdf'))
    return { uri: await keep(uri, 'pdf'), kind: 'pdf' };
  const { maxWidth, quality } = conf.equipment.photo;
  return { uri: await keep(await images.resize(uri, { width: maxWidth, quality }), 'webp'), kind: 'image' };
}

/** Deletes a file that this module made, and nothing else. A leftover is no reason to fail. */
export async function deleteMedia(path: string | null): Promise<void> {
  if (path && OWN_FILE.test(path)) await documents.remove(path).catch(() => {});
}
