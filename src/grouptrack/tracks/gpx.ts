/*
 * Writes GPX 1.1 by joining strings and touches no file itself. The path runs from buildGpx
 * through one string per track to one per point, and the points keep the order in which they are
 * given. Names go through nameElement and figures through decimal, so escaping and number format
 * each have one place. The file's name is made separately, from the same kind of timestamp.
 */
import { type OperatorTrack, operatorName, type TrackPoint } from './operators';

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&apos;' };

/** No escape makes these legal, and one of them in a peer's alias would spoil the whole file. */
const FORBIDDEN_IN_XML = /[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu;

/**
 * One pass replaces all five signs, so the & of an entity just written is not escaped again.
 */
const nameElement = (text: string) =>
  `<name>${text.replace(FORBIDDEN_IN_XML, '').replace(/[&<>"']/g, (sign) => ENTITIES[sign])}</name>`;

/** The shortest digits that read back to the same value, without the exponent that GPX does not allow. */
function decimal(value: number): string {
  const text = String(value);
  if (!text.includes('e')) return text;
  // JavaScript uses an exponent below 1e-6 and from 1e21 on. With -4.5e-7 the digits are 45 and
  // the power is -7, so six zeros follow the point: -0.00000045. With 1.2e+21 the digits 12 are
  // padded to 22 places.
  const [mantissa, exponent] = text.split('e');
  const sign = value < 0 ? '-' : '';
  const digits = mantissa.replace(/\D/g, '');
  const power = Number(exponent);
  return power < 0 ? `${sign}0.${'0'.repeat(-power - 1)}${digits}` : sign + digits.padEnd(power + 1, '0');
}

/**
 * toISOString throws on an invalid date, so a time that is not finite becomes the epoch.
 */
const isoTime = (t: number) => new Date(Number.isFinite(t) ? t * 1000 : 0).toISOString();

const numberElement = (tag: string, value?: number) =>
  value === undefined ? '' : `<${tag}>${decimal(value)}</${tag}>`;

function pointElement({ lat, lon, alt, spd, hdg, t }: TrackPoint): string {
  const motion = numberElement('speed', spd) + numberElement('course', hdg);
  // Without speed and course, motion is the empty string, and so is this: no empty element is
  // written.
  const extensions = motion && `<extensions>${motion}</extensions>`;
  // The GPX schema prescribes this order: ele, time, extensions.
  const content = `${numberElement('ele', alt)}<time>${isoTime(t)}</time>${extensions}`;
  return `<trkpt lat="${decimal(lat)}" lon="${decimal(lon)}">${content}</trkpt>`;
}

function trackElement(track: OperatorTrack): string {
  const label = operatorName(track) + (track.isSelf ? ' (me)' : '');
  return `<trk>${nameElement(label)}<trkseg>${track.points.map(pointElement).join('')}</trkseg></trk>`;
}

export function buildGpx(tracks: readonly OperatorTrack[], name: string): string {
  return [
    '<?xml version="1.0" encoding="UTF-8"?>\n',
    '<gpx version="1.1" creator="Halvorex" xmlns="http://www.topografix.com/GPX/1/1">',
    `<metadata>${nameElement(name || 'Group GPS')}</metadata>`,
    ...tracks.filter(({ points }) => points.length > 0).map(trackElement),
    '</gpx>\n',
  ].join('');
}

/** Without its ending. */
export function gpxFilename(name: string, startT: number): string {
  const slug = name
    .replace(/[^\w-]+/g, '-')
    .replace(/^-+|-+$/g, '')
    .slice(0, 32);
  // Splitting 2024-05-01T10:20:30.000Z at the T and the dot leaves the milliseconds as a third
  // part, which is dropped.
  const [day, time] = isoTime(startT).split(/[T.]/);
  return `halvorex-track-${slug || 'group'}-${day}_${time.replace(/:/g, '-')}`;
}
