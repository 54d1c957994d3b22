import type { Message } from './commandApi';

/** A message to the roster while it is being written. */
export interface Draft {
  title: string;
  body: string;
  audience: 'all' | 'select';
  /** In the order they were picked. They are kept while the audience is "all". */
  picks: number[];
  email: boolean;
}

export const BLANK_DRAFT: Draft = { title: '', body: '', audience: 'all', picks: [], email: false };

export const hasTexts = ({ title, body }: Draft) => title.trim() !== '' && body.trim() !== '';

export const isSendable = (draft: Draft) => hasTexts(draft) && (draft.audience === 'all' || draft.picks.length > 0);

export const togglePick = (picks: number[], userId: number) =>
  picks.includes(userId) ? picks.filter((id) => id !== userId) : [...picks, userId];

export const messageOf = ({ title, body, audience, picks, email }: Draft): Message => ({
  title: title.trim(),
  body: body.trim(),
  channels: email ? ['push', 'email'] : ['push'],
  audience: audience === 'all' ? { mode: 'all' } : { mode: 'user', user_ids: picks },
});
