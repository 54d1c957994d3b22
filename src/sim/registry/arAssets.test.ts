/*
 * Checks when the catalogue is asked for again and when the kept one is served, and that one
 * unreadable entry doesn't cost the others.
 */
import { ApiError, api } from '#/core/api';
import { log } from '#/core/diagnostics/log';
import { arAssets } from './arAssets';

const entry = (key: string) => ({ key, name: key, model_url: `https://a.example/${key}.glb`, clips: [] });
const keys = async (force?: boolean) => (await arAssets(force)).map(({ key }) => key);

test('the catalogue is kept until a forced request succeeds', async () => {
  const get = jest
    .spyOn(api, 'get')
    .mockResolvedValueOnce({})
    .mockResolvedValueOnce({ assets: [entry('tank'), { key: 'without a model' }] })
    .mockRejectedValueOnce(new ApiError('err_network', 0))
    .mockResolvedValueOnce({ assets: [] });
  // An answer without a list is not kept, so the second call asks again. The third needs no
  // request.
  expect([await keys(), await keys(), await keys()]).toEqual([[], ['tank'], ['tank']]);
  await expect(arAssets(true)).rejects.toBeInstanceOf(ApiError);
  // The failed request left the old list in place. An empty list counts as kept, so four requests
  // suffice.
  expect([await keys(), await keys(true), await keys()]).toEqual([['tank'], [], []]);
  expect(get.mock.calls).toEqual(Array(4).fill(['/ar-assets']));
});

test.each(['name', 'model_url', 'clips'])('an entry without %s is skipped with a warning', async (field) => {
  const warn = jest.spyOn(log, 'warn');
  // Forced below, because the list kept by the test above would be served otherwise.
  jest.spyOn(api, 'get').mockResolvedValue({ assets: [{ ...entry('broken'), [field]: undefined }, entry('tank')] });
  expect(await keys(true)).toEqual(['tank']);
  expect(warn).toHaveBeenLastCalledWith('artest.catalogue', `entry 0 skipped: no usable ${field}`);
});
