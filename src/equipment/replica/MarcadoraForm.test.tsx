/** @jest-environment jsdom */
import { button, currentRoute, press, renderScreen, settle, shownText, type } from '#/app/testing/render';
import * as repository from '#/equipment/registry/repository';
import * as store from '#/equipment/registry/store';
import { images } from '#/platform/media/images';
import { documents } from '#/platform/storage/files';
import { MarcadoraForm } from './MarcadoraForm';

/**
 * Part of the text shown after a failed save; the tests look for it to tell whether the message is
 * open.
 */
const FAILED = 'Something went wrong';

/** The stand-in's copy of a picked file holds the address that it came from. */
async function keptPhotos(): Promise<string[]> {
  // Reads the contents and not the names, so a test can tell which picked file each copy came
  // from.
  const names = await documents.list('equipment');
  return Promise.all(names.map((name) => documents.readText(`equipment/${name}`)));
}

/**
 * The mocked answer serves a single call, so each pick has to set up its own before the press.
 */
async function pick(uri: string) {
  jest.spyOn(images, 'pick').mockResolvedValueOnce({ uri, width: 1, height: 1 });
  await press('GALLERY');
}

beforeAll(() => store.refresh());

test('saving again after the list failed to refresh changes the new replica instead of making a twin', async () => {
  const before = await repository.count();
  // Only the first refresh fails. By then save has created the replica, which is the state in
  // which a second save could make a twin.
  jest.spyOn(store, 'refresh').mockRejectedValueOnce(new Error('disk'));
  await renderScreen('MarcadoraForm', MarcadoraForm);

  const save = button('SAVE');
  // Both clicks happen within one settle, so the count below also covers a double press.
  await settle(() => {
    save.click();
    save.click();
  });
  expect(await repository.count()).toBe(before + 1);
  expect(shownText()).toContain(FAILED);
  await press('OK');
  expect(shownText()).not.toContain(FAILED);
  expect(currentRoute()?.name).toBe('MarcadoraForm');

  await type('NAME', 'M4');
  await press('SAVE');
  expect(await repository.count()).toBe(before + 1);
  // The notes were left blank, and save turns a blank text into null.
  expect((await repository.list())[0]).toMatchObject({ name: 'M4', notes: null });
  expect(currentRoute()?.name).toBe('Tabs');
});

test('a stored photo is deleted only once the replica has another', async () => {
  await documents.writeText('equipment/stored.webp', 'stored');
  const { id } = await repository.create({ photoUri: 'equipment/stored.webp' });
  await renderScreen('MarcadoraForm', MarcadoraForm, { params: { id } });
  await pick('first');
  // Picking alone leaves the stored file in place, because the registry still points to it.
  expect(await keptPhotos()).toEqual(['stored', 'first']);
  await pick('second');
  // The first pick was never saved, so the second one replaces its copy.
  expect(await keptPhotos()).toEqual(['stored', 'second']);

  // The update is rejected before save gets to its deletions, so both files must survive the first
  // press and the old one goes with the second.
  jest.spyOn(repository, 'update').mockRejectedValueOnce(new Error('disk'));
  await press('SAVE');
  await press('OK');
  expect(await keptPhotos()).toEqual(['stored', 'second']);
  await press('SAVE');
  expect(await keptPhotos()).toEqual(['second']);
  expect(await documents.readText((await repository.get(id))?.photoUri ?? '')).toBe('second');
});
