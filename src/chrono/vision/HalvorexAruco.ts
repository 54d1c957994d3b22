import { conf } from '#/core/conf';
import type { Aruco } from './contract';
import type { Job } from './protocol';

const { ringsCm } = conf.precision;

function check(dictionary: string): void {
  if (dictionary !== 'DICT_4X4_50') throw new RangeError(`Unknown dictionary ${dictionary}`);
}

async function read<Result>(dictionary: string, job: Job): Promise<Result> {
  check(dictionary);
  const { runOnPage } = await import('./pageClient');
  return runOnPage(job);
}

/** Marker vision. Photos are read in a hidden web page: the phone's own engine would take 25 s for one. */
export const HalvorexAruco: Aruco = {
  detect: (photo, dictionary) => read(dictionary, { kind: 'markers', photo }),
  detectImpactsRed: (photo, dictionary, ids, corners, hsv, params) =>
    read(dictionary, { kind: 'red', photo, search: { ids, corners, params, ringsCm }, hsv }),
  detectImpactsAuto: (photo, dictionary, ids, corners, params) =>
    read(dictionary, { kind: 'auto', photo, search: { ids, corners, params, ringsCm } }),
  async generate(id, sizePx, dictionary) {
    check(dictionary);
    const { generate } = await import('./markers/generate');
    return generate(id, sizePx);
  },
};
