import { printToFileAsync } from 'expo-print';
import { isAvailableAsync } from 'expo-sharing';
import { cache } from '#/platform/storage/files';
import type { Print } from './contract';
import { share } from './share';

/** In points. Left alone, the page is US Letter and its letters follow the phone's text size. */
const A4 = { width: 595, height: 842, textZoom: 100 };

export const print: Print = {
  async a4({ html, name, title }) {
    const { uri } = await printToFileAsync({ html, ...A4 });
    if (!(await isAvailableAsync())) return false;
    const path = `${name}.pdf`;
    await cache.importFrom(uri, path);
    return share.file({ path, from: 'cache', name: path, mimeType: 'application/pdf', title });
  },
};
