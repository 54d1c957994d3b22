/**
 * Supplies the two made-up fields on which the sample games take place. The records are built per
 * call because the logo's address begins with the origin by which the caller reached the server.
 * The second field is mostly null or empty, so whoever reads these records has to cope with
 * missing values.
 */
export const QUARRY_ID = 'sample-quarry-north';
/**
 * The sample games refer to their field by these ids. A game whose id matches no field is listed
 * with a null name and logo.
 */
export const MILL_ID = 'sample-old-mill';

/**
 * Shared with sampleLive.ts, which measures its zones and players from this point. Moving it moves
 * the field's own location and all of those together.
 */
export const QUARRY_POSITION = { lat: 39.8312, lng: -4.0671 };

/** One field that tells everything, and one that tells little. */
export const sampleFields = (origin: string) => [
  {
    public_id: QUARRY_ID,
    name: 'Quarry North',
    type: 'Outdoor',
    logo: `${origin}/samples/quarry-north.png`,
    description: 'A worked-out quarry with pine woods on its rim, a container village and two towers. It is made up.',
    location: {
      address: 'Camino de la Cantera 4',
      city: 'Toledo',
      region: 'Castilla-La Mancha',
      country: 'Spain',
      ...QUARRY_POSITION,
      access_notes: 'Second gate after the bridge. The last 300 m are gravel.',
    },
    rules: {
      fps_limits: { Assault: 350, Support: 400, DMR: 450, Sniper: 550 },
      med_meters: 20,
      min_age: 18,
      allowed_roles: ['assault', 'support', 'dmr', 'sniper'],
      biodegradable_bbs: true,
      fullauto_allowed: true,
      pyro_allowed: false,
      hpa_allowed: true,
    },
    gameplay: { night_games: false, area_hectares: 12.5, zones: 4 },
    amenities: ['Parking', 'Safe zone', 'Chronograph', 'Toilets', 'Canteen'],
    contact: {
      contact_name: 'Olga Brandt',
      phone: '+12025550147',
      email: 'quarry@example.org',
      website: 'quarry.example.org',
      instagram: '@halvorex.sample.quarry',
    },
    safety: { has_insurance: true, nearest_hospital_km: 7.5, waiver_required: true },
  },
  {
    public_id: MILL_ID,
    name: 'Old Mill',
    type: 'CQB',
    logo: null,
    description: 'A made-up field.',
    location: { address: null, city: 'Kassel', region: null, country: 'Germany', lat: null, lng: null },
    rules: {
      fps_limits: null,
      med_meters: null,
      min_age: null,
      allowed_roles: [],
      biodegradable_bbs: false,
      fullauto_allowed: false,
      pyro_allowed: false,
      hpa_allowed: false,
    },
    gameplay: { night_games: true, area_hectares: null, zones: null },
    amenities: [],
    contact: {},
    safety: { has_insurance: true, nearest_hospital_km: null, waiver_required: true },
  },
];
