/** @jest-environment jsdom */
import { cache } from '#/platform/storage/files';
import { share } from './share.web';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  ['NotAllowedError', ['clip.mp4']],
  ['AbortError', []],
])('when the share sheet answers %s, the downloads are %j', async (name, downloads) => {
  Object.assign(navigator, { canShare: () => true, share: () => Promise.reject(new DOMException('', name)) });
  URL.createObjectURL = () => 'blob:clip';
  const click = jest.spyOn(HTMLAnchorElement.prototype, 'click').mockClear().mockReturnValue();
  await cache.writeBytes('clip.mp4', Uint8Array.of(1));
  const handedOver = await share.file({ path: 'clip.mp4', from: 'cache', name: 'clip.mp4', mimeType: 'video/mp4' });
  expect(click.mock.contexts.map((link) => (link as HTMLAnchorElement).download)).toEqual(downloads);
  expect(handedOver).toBe(downloads.length > 0);
});
