/*
 * Holds the rental packages and their units, and decides whether a wanted combination can be
 * reserved. Nothing here remembers who took what: callers pass the reservations of others as
 * `taken`, and what is left is the fixed stock minus those. The same subtraction feeds the offer
 * that players see and the check in `reserve`, so both agree for the same `taken`. Storing the
 * result is up to the caller.
 */
import { isRecord } from '../http/input';

/** A category's key, and the unit chosen in it. */
export type Picks = Record<string, number>;

export interface Reservation {
  packageId: number;
  picks: Picks;
}

/**
 * Stock belongs to the unit, not to the package that lists it: the goggles appear in all three
 * packages and share one stock of 12. Ids must therefore be unique over all categories.
 */
interface Unit {
  id: number;
  name: string;
  brand?: string;
  stock: number;
  /** Each names a file below /samples. */
  model?: string;
  photo?: string;
  role?: { color: string; label: string; name: string };
  specs: Record<string, string>;
}

/**
 * A package has a stock of its own beside that of its units, and running out of either blocks a
 * reservation.
 */
interface Package {
  id: number;
  name: string;
  price: number;
  stock: number;
  includes: string;
  categories: { key: string; label: string; in_base: boolean; units: Unit[] }[];
}

const ASSAULT = { color: '#2f9e57', label: 'Green seal', name: 'Assault' };

const CARBINE: Unit = {
  id: 11,
  name: 'M4 carbine',
  brand: 'Sample Arms',
  stock: 5,
  model: 'carbine.glb',
  role: ASSAULT,
  specs: { Drive: 'Electric', Speed: '340 fps', Magazine: '120 BBs', Weight: '2.9 kg' },
};
const SHORT_CARBINE: Unit = { id: 12, name: 'M4 short', stock: 1, role: ASSAULT, specs: { Speed: '320 fps' } };
const SUPPORT_GUN: Unit = { id: 13, name: 'Support gun', stock: 0, specs: {} };
const RIFLE: Unit = {
  id: 14,
  name: 'Bolt rifle',
  brand: 'Sample Arms',
  stock: 2,
  model: 'rifle.glb',
  role: { color: '#c63a2e', label: 'Red seal', name: 'Sniper' },
  specs: { Drive: 'Spring', Speed: '520 fps', Magazine: '25 BBs', 'Least distance': '30 m' },
};
const PISTOL: Unit = { id: 21, name: 'Gas pistol', stock: 4, model: 'pistol.glb', specs: { Speed: '290 fps' } };
const GOGGLES: Unit = { id: 31, name: 'Goggles', stock: 12, photo: 'goggles.png', specs: { Rating: 'EN 166 B' } };

const primary = (...units: Unit[]) => ({ key: 'primary', label: 'Primary', in_base: true, units });
const EYES = { key: 'eyes', label: 'Eye protection', in_base: true, units: [GOGGLES] };

const PACKAGES: Package[] = [
  {
    id: 1,
    name: 'Rifleman',
    price: 35,
    stock: 6,
    includes: 'two magazines, a battery and 2,000 BBs',
    categories: [primary(CARBINE, SHORT_CARBINE, SUPPORT_GUN), EYES],
  },
  {
    id: 2,
    name: 'Marksman',
    price: 55,
    stock: 2,
    includes: 'a scope, a sidearm and 500 heavy BBs',
    categories: [primary(RIFLE), { key: 'sidearm', label: 'Sidearm', in_base: false, units: [PISTOL] }, EYES],
  },
  { id: 3, name: 'Gunner', price: 70, stock: 0, includes: '', categories: [primary(SUPPORT_GUN), EYES] },
];

/**
 * Compares strictly, so an id sent as the text "1" finds nothing.
 */
const packageOf = (id: unknown) => PACKAGES.find((offer) => offer.id === id);

const packagesLeft = ({ id, stock }: Package, taken: Reservation[]) =>
  stock - taken.filter(({ packageId }) => packageId === id).length;

/**
 * Looks for the id among all picks, whatever the package or category. The short M4 has a stock of
 * 1, so a single reservation with unit 12 leaves 0.
 */
const unitsLeft = ({ id, stock }: Unit, taken: Reservation[]) =>
  stock - taken.filter(({ picks }) => Object.values(picks).includes(id)).length;

const stockRecord = (left: number) => ({ available: left, sold_out: left <= 0 });

/**
 * A unit without a model or photo gets undefined there, and `JSON.stringify` drops such keys from
 * the answer.
 */
function unitRecord(unit: Unit, taken: Reservation[], origin: string) {
  const { id, name, brand, role, model, photo, specs } = unit;
  return {
    id,
    item_id: id,
    name,
    brand,
    role,
    ...stockRecord(unitsLeft(unit, taken)),
    model_url: model && `${origin}/samples/${model}`,
    photo: photo && `${origin}/samples/${photo}`,
    specs: Object.entries(specs).map(([l, v]) => ({ l, v })),
  };
}

/** What is on offer beside the reservations that others have `taken`. */
export const packageRecords = (taken: Reservation[], origin: string) =>
  PACKAGES.map((offer) => ({
    id: offer.id,
    name: offer.name,
    price: offer.price,
    includes: offer.includes,
    ...stockRecord(packagesLeft(offer, taken)),
    categories: offer.categories.map(({ units, ...category }) => ({
      ...category,
      options: units.map((unit) => unitRecord(unit, taken, origin)),
    })),
  }));

/** The reservation that was asked for, or why there can be none. */
export function reserve(packageId: unknown, wanted: unknown, taken: Reservation[]): Reservation | string {
  const offer = packageOf(packageId);
  if (!offer || !isRecord(wanted)) return 'There is no such package.';
  if (packagesLeft(offer, taken) <= 0) return `The ${offer.name} package is sold out.`;
  const picks: Picks = {};
  // Only the categories that were sent are checked. Leaving one out is allowed, so a pick of
  // `primary` alone passes without eye protection.
  for (const [key, id] of Object.entries(wanted)) {
    // The unit has to be in the category named by the key: 21 is accepted as a sidearm of package
    // 2, but not as its primary.
    const unit = offer.categories.find((category) => category.key === key)?.units.find((own) => own.id === id);
    if (!unit) return 'That unit is not part of this package.';
    if (unitsLeft(unit, taken) <= 0) return `The last ${unit.name} has been taken. Choose another unit.`;
    // Taken from the unit found, as `id` is still of unknown type.
    picks[key] = unit.id;
  }
  return { packageId: offer.id, picks };
}

export function reservationRecord({ packageId, picks }: Reservation) {
  const offer = packageOf(packageId);
  // Goes through the categories of the package, so the names come in its order and not in that of
  // the picks. Package 1 with `primary` 12 gives Rifleman, 35 and ["M4 short"]. An unknown package
  // gives null, 0 and an empty list.
  const units = offer?.categories.flatMap(({ key, units }) => units.filter(({ id }) => id === picks[key])) ?? [];
  return { package: offer?.name ?? null, price: offer?.price ?? 0, items: units.map(({ name }) => name) };
}
