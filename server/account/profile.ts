import { randomUUID } from 'node:crypto';
import type { Call, JsonRecord, Routes } from '../http/app';
import { HttpError } from '../http/error';
import { isRecord, optionalBirthdate, optionalChoice, optionalPhone, optionalText, requiredText } from '../http/input';
import { removeWhere, type Store } from '../store';
import { type Account, type Accounts, LANGS, userRecord } from './accounts';

interface Picture {
  name: string;
  base64: string;
}

const BLOOD_TYPES = ['O+', 'O-', 'A+', 'A-', 'B+', 'B-', 'AB+', 'AB-'] as const;
const MAX_PICTURE_BYTES = 512 * 1024;

const isWebp = (bytes: Buffer) =>
  bytes.toString('latin1', 0, 4) === 'RIFF' && bytes.toString('latin1', 8, 12) === 'WEBP';

async function uploadedPicture({ bytes, contentType }: Call): Promise<Buffer> {
  const form = await new Response(new Uint8Array(bytes), { headers: { 'Content-Type': contentType } })
    .formData()
    .catch(() => null);
  const part: unknown = form?.getAll('avatar')[0];
  const picture = part instanceof Blob ? Buffer.from(await part.arrayBuffer()) : Buffer.alloc(0);
  if (!isWebp(picture)) throw new HttpError(422, 'invalid_avatar', 'The photo must be a WebP image.');
  if (picture.length > MAX_PICTURE_BYTES) throw new HttpError(413, 'too_large', 'The photo is too large.');
  return picture;
}

/** Drops what was not sent and turns what was cleared into the empty text. */
const sent = (fields: Record<string, string | null | undefined>) =>
  Object.fromEntries(
    Object.entries(fields).flatMap(([key, value]) => (value === undefined ? [] : [[key, value ?? '']])),
  );

function publicChanges(body: JsonRecord, now: number): Partial<Account> {
  return {
    ...('name' in body && { name: requiredText(body, 'name', 'The name') }),
    ...sent({
      lang: optionalChoice(body, 'lang', LANGS),
      units: optionalChoice(body, 'units', ['metric', 'imperial']),
      callsign: optionalText(body, 'callsign', 'The callsign', 40),
      phone: optionalPhone(body, 'phone', 'The phone number'),
      country: optionalText(body, 'country', 'The country'),
      region: optionalText(body, 'region', 'The region'),
      city: optionalText(body, 'city', 'The city'),
      birthdate: optionalBirthdate(body, now),
    }),
  };
}

function reservedChanges(body: JsonRecord, account: Account): Record<string, string> {
  const organizer = account.membership === 'organizer' && isRecord(body.organizer) ? body.organizer : {};
  return sent({
    emergency_contact_name: optionalText(body, 'emergency_contact_name', 'The emergency contact'),
    emergency_contact_phone: optionalPhone(body, 'emergency_contact_phone', 'The emergency phone'),
    blood_type: body.blood_type === null ? null : optionalChoice(body, 'blood_type', BLOOD_TYPES),
    medical_notes: optionalText(body, 'medical_notes', 'The medical notes', 2000),
    org_name: optionalText(organizer, 'org_name', 'The organization name'),
    bio: optionalText(organizer, 'bio', 'The public bio', 500),
  });
}

export function openProfiles(store: Store, accounts: Accounts, clock: () => number): { api: Routes; files: Routes } {
  const pictures = store.list<Picture>('pictures');

  const dropPicture = (account: Account) => {
    removeWhere(pictures, ({ name }) => name === account.avatar);
    account.avatar = null;
  };

  return {
    api: {
      'GET /me': accounts.member((account, { origin }) => ({ json: userRecord(account, origin) })),

      'PATCH /me/profile': accounts.member((account, { body, origin }) => {
        const changes = publicChanges(body, clock());
        const reserved = { ...account.reserved, ...reservedChanges(body, account) };
        Object.assign(account, changes, { reserved });
        return { json: userRecord(account, origin) };
      }),

      'POST /me/avatar': accounts.member(async (account, call) => {
        const picture = await uploadedPicture(call);
        dropPicture(account);
        account.avatar = `${randomUUID()}.webp`;
        pictures.push({ name: account.avatar, base64: picture.toString('base64') });
        return { json: userRecord(account, call.origin) };
      }),

      'DELETE /me/avatar': accounts.member((account, { origin }) => {
        dropPicture(account);
        return { json: userRecord(account, origin) };
      }),
    },
    files: {
      'GET /avatars/:name': ({ params }) => {
        const picture = pictures.find(({ name }) => name === params.name);
        if (!picture) throw new HttpError(404, 'not_found', 'There is no such picture.');
        const headers = { 'Cache-Control': 'public, max-age=31536000, immutable' };
        return { file: { bytes: Buffer.from(picture.base64, 'base64'), type: 'image/webp', headers } };
      },
    },
  };
}
