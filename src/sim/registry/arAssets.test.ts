import { ApiError, api } from '#/core/api';
import { arAssets } from './arAssets';

const entry = (key: string) => ({ key, name: key, model_url: `https://a.example/${key}.glb` });
const keys = async (force?: boolean) => (await arAssets(force)).map(({ key }) => key);

test('the catalogue is kept until a forced request succeeds', async () => {
  const get = jest
    .spyOn(api, 'get')
    .mockResolvedValueOnce({})
    .mockResolvedValueOnce({ assets: [entry('tank'), { key: 'without a model' }] })
    .mockRejectedValueOnce(new ApiError('err_network', 0))
    .mockResolvedValueOnce({ assets: [] });
  expect([await keys(), await keys(), await keys()]).toEqual([[], ['tank'], ['tank']]);
  await expect(arAssets(true)).rejects.toBeInstanceOf(ApiError);
  expect([await keys(), await keys(true), await keys()]).toEqual([['tank'], [], []]);
  expect(get.mock.calls).toEqual(Array(4).fill(['/ar-assets']));
});
