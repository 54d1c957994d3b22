/**
 * Masks sensitive values in a copy made through JSON, leaving the input as it was. Both exported
 * functions pass a replacer that sees each key at any depth. One masks credentials, by key and
 * inside strings; the other goes by key alone, with a wider set of keys.
 */
const REDACTED = '[redacted]';

const secretWords = ['password', 'passwd', 'secret', 'token', 'authorization', 'bearer', 'apikey', 'api_key'];
const personalKeys = new Set([
  'lat',
  'lng',
  'lon',
  'latitude',
  'longitude',
  'coords',
  'coordinates',
  'phone',
  'address',
  'ssn',
  'callsign',
]);
/**
 * The first group is put back and only the value goes, up to a blank, a quote or `&`:
 * `token=abc&lang=en` becomes `token=[redacted]&lang=en`.
 */
const secretText = /(bearer\s+|(?:password|passwd|secret|token|api_?key)(?:=|"\s*:\s*"))[^\s"&]+/gi;

function isSecret(key: string): boolean {
  const lower = key.toLowerCase();
  return secretWords.some((word) => lower.includes(word));
}

function isPersonal(key: string): boolean {
  const lower = key.toLowerCase();
  // The short names must match whole, or `lat` would also hit `platform`. Secret words match
  // anywhere, as in `userToken`.
  return personalKeys.has(lower) || lower.includes('email') || isSecret(key);
}

type Replace = (key: string, inner: unknown) => unknown;

/** Throws when JSON cannot carry the value. */
const jsonCopy = <Value>(value: Value, replace: Replace): Value => JSON.parse(JSON.stringify(value, replace));

/** For what is kept or shown on this device. */
export function withoutSecrets<Value>(value: Value): Value {
  return jsonCopy(value, (key, inner) => {
    if (isSecret(key)) return REDACTED;
    return typeof inner === 'string' ? inner.replace(secretText, `$1${REDACTED}`) : inner;
  });
}

/** For what leaves the device. */
export function withoutPersonalData<Value>(value: Value): Value {
  return jsonCopy(value, (key, inner) => (isPersonal(key) ? REDACTED : inner));
}
