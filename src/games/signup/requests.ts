import * as v from 'valibot';
import { api, apiPath } from '#/core/api';
import { orNull, soundItems } from '#/core/schema';
import { group, text } from '#/games/answers';
import { signupChanges } from '#/games/games';
import { type PackageChoice, packageSchema, serverId } from './rental';

export type Loadout = 'byop' | 'rental';

/** A refusal comes as an answer like any other, with the server's reason. */
const verdict = { ok: v.boolean(), message: text };

const signupAnswer = v.object({ ...verdict, status: text });
const reserveAnswer = v.object(verdict);
const packagesAnswer = v.object({
  packages: soundItems(packageSchema),
  current: group({ package_id: orNull(serverId), picks: v.fallback(v.record(v.string(), serverId), {}) }),
});

const changing = (call: Promise<unknown>) => call.finally(() => signupChanges.set((count) => count + 1));

export async function signupGame(id: string, loadout: Loadout, acceptedWaiver: boolean) {
  const body = { loadout, accepted_waiver: acceptedWaiver };
  return v.parse(signupAnswer, await changing(api.post(apiPath`/games/${id}/signup`, body)));
}

export const withdrawGame = (id: string) => changing(api.del(apiPath`/games/${id}/signup`));

export const reservePackages = async (id: string) =>
  v.parse(packagesAnswer, await api.get(apiPath`/games/${id}/reserve`));

export async function reserveGear(id: string, packageId: PackageChoice['packageId'], picks: PackageChoice['picks']) {
  const body = { package_id: packageId, picks };
  return v.parse(reserveAnswer, await changing(api.post(apiPath`/games/${id}/reserve`, body)));
}
