import type { Gallery } from './contract';
import { share } from './share';

/** A page can't reach the gallery, but a phone's share sheet offers it. Elsewhere the picture is downloaded. */
export const gallery: Gallery = {
  requestPermission: async () => true,
  savePng: (path) => share.file({ path, from: 'documents', name: path, mimeType: 'image/png' }),
};
