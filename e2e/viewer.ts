import { expect, type Locator, type Page } from '@playwright/test';
import { shownKinds, stage } from './range';

/** Few frames, as without a GPU each of them is dear. */
export const FAKE_CAMERA = ['--use-fake-device-for-media-stream=fps=3'];
/** Without a GPU, the first picture waits for every shader. */
const SLOW = { timeout: 45_000 };

export const control = (page: Page, name: string | RegExp) => stage(page).getByRole('button', { name, exact: true });
export const cameraSwitch = (page: Page) => stage(page).getByRole('switch', { name: 'CÁMARA' });

export const openTestFigure = (page: Page) => page.evaluate('halvorex.openArTest()');
export const showPicker = (page: Page) => page.evaluate('halvorex.showArPicker(true)');

/** Closes the help that greets every opening, and tells it not to come again. */
export async function dismissHelp(page: Page): Promise<void> {
  await page.getByRole('checkbox', { name: 'No volver a mostrar' }).click(SLOW);
  await page.getByRole('button', { name: 'ENTENDIDO' }).click();
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0, SLOW);
}

export const forceFloor = (page: Page) => control(page, /FORZAR PISO/).click();

export const modelsLoaded = (page: Page, count: number) =>
  expect.poll(async () => (await shownKinds(page)).filter((kind) => kind === 'model').length, SLOW).toBe(count);

/** Switches the camera off, and waits for the studio's models. */
export async function enterStudio(page: Page): Promise<void> {
  await cameraSwitch(page).click();
  await modelsLoaded(page, 2);
}

/** Gives what `until` waits for time to happen with the finger still down. */
export async function longPress(button: Locator, until: () => Promise<unknown>): Promise<void> {
  await button.hover();
  await button.page().mouse.down();
  await until();
  await button.page().mouse.up();
}

export const startFilming = (page: Page) =>
  longPress(control(page, 'PAUSAR'), () => stage(page).getByText('REC', { exact: true }).waitFor());

/** Gives the captions and messages shown from now on. They go by themselves, and a busy machine would miss them. */
export async function watchNotes(page: Page): Promise<() => Promise<string[]>> {
  await stage(page).evaluate((root) => {
    const notes = new Set<string | null>();
    new MutationObserver(() => {
      for (const note of root.querySelectorAll('[aria-live], [role=alert]')) notes.add(note.textContent);
    }).observe(root, { subtree: true, childList: true, characterData: true });
    Object.assign(window, { notes });
  });
  return () => page.evaluate<string[]>('[...notes]');
}
