/*
 * Lists the sample pack and hands out its zip. Both routes use one archive, built when first asked
 * for and then kept, so the listed size matches the bytes sent.
 */
import type { Routes } from '../http/app';
import { HttpError } from '../http/error';
import { once } from '../once';
import { DEPOT, depotArchive } from './depot';

const archive = once(depotArchive);

/** Open to guests: the range needs no account. */
export const packRoutes: Routes = {
  'GET /packs': () => ({ json: { packs: [{ ...DEPOT, size: archive().length }] } }),
  'GET /packs/:id/file': ({ params }) => {
    if (params.id !== DEPOT.id) throw new HttpError(404, 'not_found', 'There is no such pack.');
    const bytes = archive();
    return { file: { bytes, type: 'application/zip', headers: { 'Content-Length': String(bytes.length) } } };
  },
};
