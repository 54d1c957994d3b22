import { backChain } from './backChain';

const chain = backChain();

export const onBackPress = chain.add;

// A page has no back key; it has Escape and the browser's back button. An open dialog takes Escape on the document, so
// only what it leaves reaches the window.
const pressEscape = () => document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape', bubbles: true }));
const FADE_STEP_MS = 50;
addEventListener('keyup', (event) => {
  if (event.key !== 'Escape') return;
  // A dialog that fades in or out takes no key yet. It is asked again when it has settled.
  if (document.querySelector('[aria-modal="true"]')) setTimeout(pressEscape, FADE_STEP_MS);
  else chain.press();
});

// In a text field Escape only leaves the field. While a word is being composed, as in Japanese, it cancels just that
// word; by the time the key comes up nothing tells of it any more.
const TEXT_FIELD = 'textarea, input:not([type=checkbox], [type=radio], [type=range])';
let composing = false;
function noteComposing(event: KeyboardEvent) {
  if (!event.repeat) composing = event.isComposing;
}
function keepEscapeInField(event: KeyboardEvent) {
  const { key, target } = event;
  if (key !== 'Escape' || !(target instanceof HTMLElement) || !target.matches(TEXT_FIELD)) return;
  event.stopPropagation();
  if (!composing) target.blur();
}
addEventListener('keydown', noteComposing, { capture: true });
addEventListener('keyup', keepEscapeInField, { capture: true });

// The back button would leave the page. A spare history entry lets it arrive here first.
const SPARE = 'halvorex';
function keepSpareEntry() {
  if (history.state !== SPARE) history.pushState(SPARE, '');
}
addEventListener('popstate', () => {
  keepSpareEntry();
  pressEscape();
});
// Browsers skip entries that a page made before its user did anything.
addEventListener('pointerdown', keepSpareEntry, { once: true, capture: true });
addEventListener('keydown', keepSpareEntry, { once: true, capture: true });

export function exitApp(closedNotice: string): void {
  window.close();
  // Browsers only close a tab that a script opened.
  document.body.innerHTML = `<main style="position:fixed;inset:0;display:grid;place-content:center;background:#000;color:#6b8a5e;font:16px system-ui;text-align:center">${closedNotice}</main>`;
}
