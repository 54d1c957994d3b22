import { download } from './download.web';

test('a download fails once nothing has come for half a minute, however long it took till then', async () => {
  jest.useFakeTimers();
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (_, options) => {
    const body = new ReadableStream({
      start(controller) {
        for (const second of [20, 40, 60]) setTimeout(() => controller.enqueue(new Uint8Array(9)), second * 1000);
        options?.signal?.addEventListener('abort', () => controller.error(new Error('aborted')));
      },
    });
    return new Response(body);
  });
  const ended = jest.fn();
  download('https://example.org/pack.zip').catch(({ message }) => ended(message));
  await jest.advanceTimersByTimeAsync(89_900);
  expect(ended).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(200);
  expect(ended).toHaveBeenCalledWith('aborted');
});
