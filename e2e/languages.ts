import type { Page } from '@playwright/test';

interface Driver {
  showIn(lang: string): Promise<void> | undefined;
}

/** Changes the language of the open screen, without storing the choice. */
export async function showIn(page: Page, lang: string): Promise<void> {
  await page.evaluate((code) => (window as unknown as { halvorex: Driver }).halvorex.showIn(code), lang);
  // Whatever measures its texts lays them out a second time.
  await page.waitForTimeout(250);
}

/** Texts on show that are clipped, leave the screen or break inside a word. Overlaps it can't see: look at the picture. */
export const cutTexts = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const flaws = new Set<string>();
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const node = texts.currentNode as Text;
      const box = node.parentElement?.closest('div, h1, h2, h3');
      if (!box?.checkVisibility({ opacityProperty: true }) || box.closest('[aria-hidden=true]')) continue;
      const { left, right } = box.getBoundingClientRect();
      if (right <= 0 || left >= innerWidth || !node.data.trim()) continue;

      const isClipped = box.scrollWidth > box.clientWidth + 1 || box.scrollHeight > box.clientHeight + 6;
      if (isClipped) flaws.add(`clipped "${box.textContent}"`);
      if (left < -1 || right > innerWidth + 1) flaws.add(`off the screen "${box.textContent}"`);
      for (const word of node.data.matchAll(/[\p{sc=Latin}\p{sc=Cyrillic}]{2,}/gu)) {
        const range = new Range();
        range.setStart(node, word.index);
        range.setEnd(node, word.index + word[0].length);
        const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top)));
        if (lines.size > 1) flaws.add(`broken "${word[0]}"`);
      }
    }
    return [...flaws];
  });
