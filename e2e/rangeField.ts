import type { Page } from '@playwright/test';

/** Runs `script` in the page, where `range` holds the field's stores and operations. */
export const setField = (page: Page, script: string) => page.evaluate(`{ const { range } = halvorex; ${script}; }`);
