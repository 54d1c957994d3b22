import type { Page } from '@playwright/test';

/** The controls that take touches on less than 44 points across or down, each with what it does take. */
export function tooSmallToHit(page: Page, selector: string): Promise<string[]> {
  return page.evaluate((wanted) => {
    const found: string[] = [];
    for (const control of document.querySelectorAll(wanted)) {
      control.scrollIntoView({ block: 'center' });
      const { left, top, width, height } = control.getBoundingClientRect();
      const [x, y] = [left + width / 2, top + height / 2];
      if (control.ariaDisabled || !control.contains(document.elementFromPoint(x, y))) continue;
      const [across, down] = [1, 0].map((sideways) => {
        let points = 0;
        for (let by = -44; by <= 44; by++)
          if (control.contains(document.elementFromPoint(x + by * sideways, y + by * (1 - sideways)))) points++;
        return points;
      });
      if (across < 44 || down < 44) found.push(`${control.ariaLabel ?? control.textContent}: ${across} × ${down}`);
    }
    return found;
  }, selector);
}
