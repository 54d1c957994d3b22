import { apiPath } from '#/core/api';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { links } from '#/platform/sharing/links';
import { addressLine, type Field, positionOf } from './field';

const { mapsHost, socialHost } = conf.field;

const mapsSearch = (query: string) => `https://${mapsHost}/maps/search/?api=1&query=${query}`;

/** The address to try first, and the one for a phone that has no app for it. */
function mapsAddresses(field: Field): [first: string, fallback: string] {
  const position = positionOf(field);
  if (!position) {
    const search = mapsSearch(encodeURIComponent(addressLine(field)));
    return [search, search];
  }
  const spot = `${position.lat},${position.lng}`;
  return [`geo:${spot}?q=${spot}(${encodeURIComponent(field.name)})`, mapsSearch(spot)];
}

export async function openInMaps(field: Field): Promise<void> {
  try {
    const [first, fallback] = mapsAddresses(field);
    await links.open(first).catch(() => links.open(fallback));
  } catch (error) {
    logError('field.openmaps', error);
  }
}

/** The ways to reach a field. Each address begins with a scheme of ours, whatever the record holds. */
export function contactLinks({ contact: { phone, email, website, instagram } }: Field) {
  const ways = [
    { label: '☎', value: phone, url: (number: string) => `tel:${number}` },
    { label: '✉', value: email, url: (address: string) => `mailto:${address}` },
    { label: '🌐', value: website, url: (site: string) => (/^https?:\/\//i.test(site) ? site : `https://${site}`) },
    {
      label: 'IG',
      value: instagram,
      url: (handle: string) => `https://${socialHost}${apiPath`/${handle.replace(/^@/, '')}`}`,
    },
  ];
  return ways.flatMap(({ label, value, url }) => {
    if (!value) return [];
    const open = async () => links.open(url(value));
    return [{ label, value, open: () => open().catch(() => {}) }];
  });
}
