import type { FollowScreen } from './contract';

/** For the screen that was left to be hidden, and for one that loads on first use to have come. */
const TRIES_MS = [50, 300, 1000];

const focusOn = new Map<string, Element>();
let shown: string | undefined;

const inSight = (element?: Element) => element?.checkVisibility() && !element.closest('[inert]');

function takeFocus(screen: string): void {
  // It is still on the screen, or a dialog or a field has it.
  if (screen !== shown || document.activeElement !== document.body) return;
  const before = focusOn.get(screen);
  const goal = inSight(before) ? before : [...document.querySelectorAll('h1')].find(inSight);
  if (!(goal instanceof HTMLElement)) return;
  if (goal !== before) goal.tabIndex = -1;
  goal.focus({ preventScroll: true });
}

export const followScreen: FollowScreen = (screen) => {
  const { activeElement, body } = document;
  if (shown && activeElement && activeElement !== body) focusOn.set(shown, activeElement);
  const isFirst = shown === undefined;
  shown = screen;
  if (!isFirst) for (const ms of TRIES_MS) setTimeout(takeFocus, ms, screen);
};
