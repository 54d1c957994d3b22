import { logError } from '#/core/diagnostics/log';
import type { Lang } from './languages';
import { loadCatalog } from './t';

/** How long a silent network may hold up a screen that waits for its language: the emergency numbers lie behind it. */
export const CATALOG_PATIENCE_MS = 6000;

/** Neither rejects: `hasCatalog` tells how it went. */
interface CatalogRequest {
  /** The texts have come, or won't. */
  ended: Promise<void>;
  /** That, or they are overdue. */
  waited: Promise<void>;
}

const running = new Map<Lang, CatalogRequest>();

/** Whoever asks while a request runs joins it, and so does not wait the whole time again. */
export function requestCatalog(lang: Lang): CatalogRequest {
  const known = running.get(lang);
  if (known) return known;
  const ended = loadCatalog(lang)
    .catch((error) => logError('i18n.load', error, { lang }))
    .then(() => void running.delete(lang));
  const waited = new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, CATALOG_PATIENCE_MS);
    void ended.then(resolve).then(() => clearTimeout(timer));
  });
  running.set(lang, { ended, waited });
  return { ended, waited };
}
