import type { KeepClip } from './contract';
import { share } from './share';

/** A page can't reach the gallery, but a phone's share sheet offers it. Elsewhere the clip is downloaded. */
export const keepClip: KeepClip = async ({ path, mimeType }) =>
  (await share.file({ path, from: 'cache', name: path, mimeType })) ? 'shared' : 'local';
