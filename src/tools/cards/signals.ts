import { t } from '#/i18n/t';
import { folded } from '#/ui/fields/options';

export const SIGNAL_CATEGORIES = ['people', 'weapons', 'places', 'commands', 'movement'] as const;
export type SignalCategory = (typeof SIGNAL_CATEGORIES)[number];

interface SignalRow {
  id: string;
  cat: SignalCategory;
  /** The squad takes up a formation, which has a picture and a text of its own. */
  formation?: true;
}

export const SIGNALS = [
  { id: 'adult', cat: 'people' },
  { id: 'child', cat: 'people' },
  { id: 'female', cat: 'people' },
  { id: 'male', cat: 'people' },
  { id: 'commander', cat: 'people' },
  { id: 'sniper', cat: 'people' },
  { id: 'breacher', cat: 'people' },
  { id: 'suspect', cat: 'people' },
  { id: 'hostage', cat: 'people' },
  { id: 'dog', cat: 'people' },
  { id: 'me', cat: 'people' },
  { id: 'you', cat: 'people' },
  { id: 'automatic', cat: 'weapons' },
  { id: 'pistol', cat: 'weapons' },
  { id: 'rifle', cat: 'weapons' },
  { id: 'shotgun', cat: 'weapons' },
  { id: 'vehicle', cat: 'places' },
  { id: 'door', cat: 'places' },
  { id: 'window', cat: 'places' },
  { id: 'around', cat: 'places' },
  { id: 'ammo', cat: 'commands' },
  { id: 'cover', cat: 'commands' },
  { id: 'down', cat: 'commands' },
  { id: 'enter', cat: 'commands' },
  { id: 'go', cat: 'commands' },
  { id: 'silence', cat: 'commands' },
  { id: 'stop', cat: 'commands' },
  { id: 'watch', cat: 'commands' },
  { id: 'there', cat: 'commands' },
  { id: 'hurry', cat: 'commands' },
  { id: 'disregard', cat: 'commands' },
  { id: 'unable', cat: 'commands' },
  { id: 'hear', cat: 'commands' },
  { id: 'message', cat: 'commands' },
  { id: 'gas', cat: 'commands' },
  { id: 'wedge', cat: 'movement', formation: true },
  { id: 'line', cat: 'movement', formation: true },
  { id: 'single_file', cat: 'movement', formation: true },
  { id: 'column', cat: 'movement', formation: true },
  { id: 'rally', cat: 'movement', formation: true },
] as const satisfies readonly SignalRow[];

export type Signal = (typeof SIGNALS)[number];
export type FormationId = Extract<Signal, { formation: true }>['id'];

/** The signals whose title or description contains the query, by category; a category without any is left out. */
export function findSignals(query: string, category: string, lang: string) {
  const wanted = folded(query.trim());
  const matches = ({ id }: Signal) =>
    [t(lang, `signals.sig_${id}_title`), t(lang, `signals.sig_${id}_desc`)].some((text) =>
      folded(text).includes(wanted),
    );
  return SIGNAL_CATEGORIES.filter((cat) => category === 'all' || category === cat)
    .map((cat) => ({ cat, signals: SIGNALS.filter((signal) => signal.cat === cat && matches(signal)) }))
    .filter(({ signals }) => signals.length > 0);
}
