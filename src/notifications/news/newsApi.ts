import * as v from 'valibot';
import { api } from '#/core/api';
import { orNull, soundItems } from '#/core/schema';

const WEB_SCHEME = /^https?:\/\//i;

/** Any other scheme would let an article run a script or start another app. */
const webUrl = v.pipe(
  v.string(),
  v.trim(),
  v.regex(WEB_SCHEME),
  // Android finds no browser for a scheme in capitals.
  v.transform((url) => url.replace(WEB_SCHEME, (scheme) => scheme.toLowerCase())),
);

const announcement = v.object({
  id: v.pipe(v.union([v.string(), v.number()]), v.transform(String)),
  title: v.fallback(v.string(), ''),
  body: v.fallback(v.string(), ''),
  link: orNull(v.object({ url: webUrl, label: orNull(v.string()) })),
  published_at: orNull(v.string()),
});

export type ServerAnnouncement = v.InferOutput<typeof announcement>;

const newsAnswer = v.object({ announcements: v.nullish(soundItems(announcement), []) });

export const getAnnouncements = async (): Promise<ServerAnnouncement[]> =>
  v.parse(newsAnswer, await api.get('/me/announcements')).announcements;
