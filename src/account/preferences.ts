/** The player's language and units. A language shows once its texts are here, unless another was asked for since. */
import { trustedRecord } from '#/core/schema';
import { asJson, createStoredStore, stored } from '#/core/stored';
import { requestCatalog } from '#/i18n/catalogRequest';
import { langStore, unitsStore } from '#/i18n/current';
import { LANGS, type Lang, saveLang, saveUnits, type Units } from '#/i18n/languages';
import { hasCatalog, t } from '#/i18n/t';
import { exposeToDriver } from '#/platform/system/testDriver';
import { setPageLanguage } from '#/platform/view/pageLanguage';
import { inform } from '#/ui/dialogs/inform';
import { type ProfileFields, updateProfile } from './accountApi';
import type { User } from './user';

let wanted: Lang = langStore.get();
/** Ends when the wanted language shows, or is overdue. */
let arrival: Promise<void> = Promise.resolve();
/** The latest choice of a language, from the press until it shows or has failed. */
let pending: symbol | undefined;
/** How many choices the player has made and seen. */
let choices = 0;

function showWanted(): void {
  if (wanted === langStore.get() || !hasCatalog(wanted)) return;
  langStore.set(wanted);
  setPageLanguage(wanted);
}

/** Resolves when the language shows, or is overdue. An overdue one still shows when it comes. */
export function showLang(lang: Lang): Promise<void> {
  wanted = lang;
  showWanted();
  if (hasCatalog(lang)) {
    arrival = Promise.resolve();
  } else {
    const { ended, waited } = requestCatalog(lang);
    void ended.then(showWanted);
    arrival = waited.then(showWanted);
  }
  return arrival;
}

/** Resolves when the language that was asked for last shows, or is overdue. */
export async function langSettled(): Promise<void> {
  let awaited: Promise<void>;
  do {
    awaited = arrival;
    await awaited;
  } while (awaited !== arrival);
}

/** Call it as you ask for a record of the user. The result tells whether that record can know the player's choices. */
export function choiceCheck(): () => boolean {
  const before = choices;
  return () => pending === undefined && choices === before;
}

/** The player's own choice, which is kept only once it shows. Tells whether it came to that. */
export async function chooseLang(lang: Lang): Promise<boolean> {
  const choice = Symbol();
  pending = choice;
  const isWanted = () => choice === pending && lang === wanted;
  const { ended } = requestCatalog(lang);
  await showLang(lang);
  if (isWanted() && !hasCatalog(lang)) {
    const shown = langStore.get();
    inform(t(shown, 'profile.language'), t(shown, 'equipment.receive_err_network'));
    await ended;
  }
  const shows = isWanted() && hasCatalog(lang);
  if (choice === pending) pending = undefined;
  if (!shows) return false;
  choices += 1;
  void saveLang(lang);
  return true;
}

export function chooseUnits(units: Units): void {
  choices += 1;
  unitsStore.set(units);
  void saveUnits(units);
}

type Choices = Pick<ProfileFields, 'lang' | 'units'>;

/** What a player chose and the server has not taken yet, as without a signal. */
const untold = createStoredStore(
  stored('halvorex.locale.untold', asJson(trustedRecord<Choices & { of?: User['id'] }>(), {})),
);

export const loadUntold = untold.load;

function untoldChoices(user: User['id']): Choices {
  const { of, ...choices } = untold.get();
  return of === user ? choices : {};
}

/**
 * Takes over what the record of the user says, but for what the server has missed. It is kept for whoever is a guest here
 * after the user. The server may know languages and units that this version of the app lacks: then the present ones stay.
 */
export function adoptChoices(user: User): void {
  const { lang, units } = { ...user, ...untoldChoices(user.id) };
  if (LANGS.includes(lang)) {
    void showLang(lang);
    void requestCatalog(lang).ended.then(() => {
      if (lang === langStore.get()) void saveLang(lang);
    });
  }
  if (units === 'metric' || units === 'imperial') {
    unitsStore.set(units);
    void saveUnits(units);
  }
}

/** Tells of `choice` and of whatever the server has missed before. */
export async function tellServer(user: User['id'], choice: Choices = {}): Promise<void> {
  const choices = { ...untoldChoices(user), ...choice };
  if (Object.keys(choices).length === 0) return;
  const record = { of: user, ...choices };
  await untold.set(record);
  await updateProfile(choices);
  if (untold.get() === record) await untold.set({});
}

exposeToDriver({ showIn: showLang });
