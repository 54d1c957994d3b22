import type { Links } from './contract';

export const links: Links = {
  async open(url) {
    if (/^https?:/i.test(url)) window.open(url, '_blank', 'noopener');
    else if (url.startsWith('geo:'))
      window.open(`https://www.openstreetmap.org/?mlat=${mapQuery(url)}`, '_blank', 'noopener');
    else location.href = url;
  },
  // A page can't open the browser's settings.
  openAppSettings: async () => {},
};

/** "geo:40.4,-3.7?q=…" as a map site reads it; browsers have no handler for the scheme. */
function mapQuery(geo: string): string {
  const [latitude, longitude] = geo.slice('geo:'.length).split('?')[0].split(',').map(Number);
  return `${latitude}&mlon=${longitude}`;
}
