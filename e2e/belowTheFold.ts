import type { Page } from '@playwright/test';

/** A list of all countries or levels looks the same further down. */
const MOST_SCREENFULS = 8;
/** So that a row on the edge is whole in one of two pictures. */
const OVERLAP = 70;
/** Lists draw their rows once they have come into view. */
const SETTLE_MS = 150;

/** Scrolls whatever scrolls in front, a screenful at a time, counting them from 2, and then back. */
export async function belowTheFold(page: Page, look: (screenful: number) => Promise<void>): Promise<void> {
  const scrollers = await page.evaluateHandle(() =>
    [...document.querySelectorAll('div')]
      .filter((box) => {
        if (box.scrollHeight <= box.clientHeight || !/auto|scroll/.test(getComputedStyle(box).overflowY)) return false;
        const { left, top, width, height } = box.getBoundingClientRect();
        return box.contains(document.elementFromPoint(left + width / 2, top + height / 2));
      })
      .map((box) => ({ box, start: box.scrollTop })),
  );
  for (let screenful = 2; screenful <= MOST_SCREENFULS; screenful++) {
    const moved = await scrollers.evaluate((all, overlap) => {
      const ways = all.map(({ box }) => {
        const before = box.scrollTop;
        box.scrollTop += Math.max(box.clientHeight - overlap, overlap);
        return box.scrollTop - before;
      });
      return Math.max(0, ...ways);
    }, OVERLAP);
    // Less is the padding at the end.
    if (moved < 16) break;
    await page.waitForTimeout(SETTLE_MS);
    await look(screenful);
  }
  await scrollers.evaluate((all) => {
    for (const { box, start } of all) box.scrollTop = start;
  });
}
