/*
 * Fetches the record of one field, checks it against a schema and derives the address, position
 * and power limits from it. The Field type is inferred from the schema, so the two cannot drift
 * apart. The helpers are pure and expect a record that has been through fieldDetail.
 */
import * as v from 'valibot';
import { api, apiPath } from '#/core/api';
import { orNull } from '#/core/schema';
import { flag, group, latitude, list, longitude, number, text } from '#/games/answers';

const fieldSchema = v.object({
  name: v.string(),
  type: text,
  logo: text,
  description: text,
  location: group({
    address: text,
    city: text,
    region: text,
    country: text,
    lat: orNull(latitude),
    lng: orNull(longitude),
    access_notes: text,
  }),
  rules: group({
    /** A class as the server words it, and its limit. */
    fps_limits: orNull(v.record(v.string(), orNull(v.union([v.number(), v.string()])))),
    med_meters: number,
    min_age: number,
    allowed_roles: list(v.string()),
    biodegradable_bbs: flag,
    fullauto_allowed: flag,
    pyro_allowed: flag,
    hpa_allowed: flag,
  }),
  gameplay: group({ night_games: flag, area_hectares: number, zones: number }),
  amenities: list(v.string()),
  contact: group({ contact_name: text, phone: text, email: text, website: text, instagram: text }),
  safety: group({ has_insurance: flag, nearest_hospital_km: number, waiver_required: flag }),
});

export type Field = v.InferOutput<typeof fieldSchema>;

/**
 * Rejects when the request fails and also when the answer does not fit the schema, so a caller
 * handles both in one place.
 */
export const fieldDetail = async (id: string) => v.parse(fieldSchema, await api.get(apiPath`/fields/${id}`));

/**
 * Missing and empty parts go before the join, so no stray commas remain: a city "Kassel" and a
 * country "Germany" alone give "Kassel, Germany". With no part at all the result is an empty text,
 * not null.
 */
export const addressLine = ({ location: { address, city, region, country } }: Field): string =>
  [address, city, region, country].filter(Boolean).join(', ');

/**
 * Compares with null because 0 is a valid latitude and longitude. One missing half makes the whole
 * position null.
 */
export const positionOf = ({ location: { lat, lng } }: Field) => (lat === null || lng === null ? null : { lat, lng });

/** No line ends between a class and its limit. */
export const powerLimits = ({ rules }: Field): string =>
  Object.entries(rules.fps_limits ?? {})
    .filter(([, limit]) => limit !== null)
    .map(([name, limit]) => `${name}:\u00a0${limit}`)
    .join(' · ');
