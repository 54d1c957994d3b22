import { cache } from '#/platform/storage/files';
import { appConfig } from '#/platform/system/appConfig';

const FILE = 'arcore-starting';
const BUILD = `${appConfig.version} ${appConfig.build}`;

/** A full disk must not keep the stage shut. */
const quietly = (job: Promise<void>) => void job.catch(() => {});

/**
 * No code of ours can catch a crash in Viro's native start, so a file lies there for as long as it starts. It lies in
 * the cache, which does not move to a new phone, and it binds only the build that wrote it.
 */
export const startMark = {
  set: () => quietly(cache.writeText(FILE, BUILD)),
  clear: () => quietly(cache.remove(FILE)),
  wasLeft: async () => (await cache.exists(FILE)) && (await cache.readText(FILE)) === BUILD,
};

/** ARCore runs but can't tell where it is, as in the dark. The next opening may go better. */
export class NothingToTrack extends Error {}
