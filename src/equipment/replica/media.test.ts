import { documentPicker } from '#/platform/media/documentPicker';
import { images } from '#/platform/media/images';
import { documents } from '#/platform/storage/files';
import { deleteMedia, pickInvoiceDocument, pickPhoto } from './media';

jest.mock('#/platform/media/images', () => ({
  images: { pick: jest.fn(), resize: async (uri: string) => `${uri} as webp` },
}));
jest.mock('#/platform/media/documentPicker', () => ({ documentPicker: { pick: jest.fn() } }));

const pickImage = jest.mocked(images.pick);
const pickDocument = jest.mocked(documentPicker.pick);
const file = (name: string, mimeType: string | null) => ({ uri: `picked/${name}`, name, mimeType });

test.each([
  [file('bill', 'application/pdf'), 'pdf', 'pdf', 'picked/bill'],
  [file('BILL.PDF', null), 'pdf', 'pdf', 'picked/BILL.PDF'],
  [file('scan.png', 'image/png'), 'image', 'webp', 'picked/scan.png as webp'],
])('a picked document %j is kept as %s', async (picked, kind, ending, content) => {
  pickDocument.mockResolvedValue(picked);
  const media = await pickInvoiceDocument();
  expect(media).toEqual({ uri: expect.stringMatching(new RegExp(`^equipment/[\\da-f-]{36}\\.${ending}$`)), kind });
  expect(await documents.readText(media?.uri ?? '')).toBe(content);
});

test('a photo that was not picked leaves nothing, one that could not be kept fails', async () => {
  pickImage.mockResolvedValueOnce(null).mockResolvedValueOnce('denied').mockRejectedValueOnce(new Error('full'));
  expect(await pickPhoto('camera')).toBeNull();
  expect(await pickPhoto('camera')).toBeNull();
  await expect(pickPhoto('camera')).rejects.toThrow('full');
});

test('only own files can be deleted', async () => {
  const kept = ['equipment/../notes.webp', 'notes.webp', 'equipment/sub/a.webp', 'equipment/..'];
  for (const path of [...kept, 'equipment/a.webp']) {
    await documents.writeText(path, '');
    await deleteMedia(path);
  }
  await deleteMedia(null);
  for (const path of kept) expect(await documents.exists(path)).toBe(true);
  expect(await documents.exists('equipment/a.webp')).toBe(false);
});
