import type { OnlyHere, OtherTabNotice } from './contract';

// The databases open in one tab only. A second tab that went on without them would look as if all was lost.
const LOCK = 'halvorex';

/** The page's name, which outlasts a reload, when it was asked to take over. */
const TAKES_OVER = 'takes over';

const noticeHtml = ({ lang, text, takeOver }: OtherTabNotice) => `
  <main lang="${lang}" style="position:fixed;inset:0;display:grid;place-content:center;justify-items:center;gap:20px;padding:24px;background:#000;color:#e8f4ec;font:16px/1.5 system-ui;text-align:center">
    ${text}
    <button style="padding:14px 24px;border:0;border-radius:9px;background:#57f08a;color:#04150b;font:600 16px system-ui">${takeOver}</button>
  </main>`;

function hold(granted: () => void, steal: boolean): Promise<void> {
  return navigator.locks.request(LOCK, steal ? { steal } : { ifAvailable: true }, (lock) => {
    if (!lock) throw new Error('taken');
    granted();
    // Never settles: the lock lasts as long as the page.
    return new Promise<void>(() => {});
  });
}

/** While another tab has the data, the page offers to take over from it. */
export const onlyHere: OnlyHere = (start, notice) => {
  if (!navigator.locks) {
    start();
    return;
  }
  let mine = false;
  const granted = () => {
    mine = true;
    start();
  };
  const takesOver = window.name === TAKES_OVER;
  window.name = '';
  hold(granted, takesOver).catch(async (error) => {
    // A browser that blocks all storage gives no locks either, and has no data that another tab could hold.
    if (error.name === 'SecurityError') {
      start();
      return;
    }
    // Another tab took over: a fresh page lets go of the databases.
    if (mine) {
      location.reload();
      return;
    }
    const root = document.body.appendChild(document.createElement('div'));
    root.innerHTML = noticeHtml(await notice());
    // A fresh page takes over: a new version may have come, and taken the code of this one's screens away.
    root.querySelector('button')?.addEventListener('click', () => {
      window.name = TAKES_OVER;
      location.reload();
    });
  });
};
