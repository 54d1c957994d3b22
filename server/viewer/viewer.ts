import { join } from 'node:path';
import { pageHtml } from '../../scripts/bundlePages';
import type { Routes } from '../http/app';

let page: string | undefined;

export const viewerFiles: Routes = {
  'GET /3d-viewer': ({ origin }) => {
    page ??= pageHtml(join(__dirname, 'viewer.page.ts'));
    // The page may load models of this server only, whatever address it is given. A model's textures become blobs.
    const policy = `default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'; connect-src ${origin} blob:; img-src blob:`;
    const headers = { 'Content-Security-Policy': policy, 'Cache-Control': 'public, max-age=300' };
    return { file: { bytes: page, type: 'text/html; charset=utf-8', headers } };
  },
};
