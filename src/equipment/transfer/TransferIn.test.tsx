/** @jest-environment jsdom */
import { currentRoute, press, renderScreen, shownText, type } from '#/app/testing/render';
import { api } from '#/core/api';
import { TRANSFER_VERSION } from '#/equipment/registry/payload';
import * as repository from '#/equipment/registry/repository';
import { TransferIn } from './TransferIn';

const id = '3f2b8c1e-5a47-4d09-9c63-7e1f0a2b4c5d';
const payload = { version: TRANSFER_VERSION, from_callsign: 'VESPER', marcadora: { id, name: 'M4' } };
const counts = { chrono: 0, maintenance: 0, bbs: 0, usage: 0 };
const preview = { name: 'M4', brand: '', kind: 'primary', counts, provenance: 0 };

async function openAndAccept() {
  await renderScreen('TransferIn', TransferIn, { user: { callsign: 'ROOK' }, leadsTo: ['MarcadoraDetail'] });
  await type('CLAIM CODE', ' abc ');
  await press('PREVIEW');
  await press('ACCEPT & IMPORT');
}

test('a replica that was claimed but could not be written can be taken again, also after leaving', async () => {
  const get = jest.spyOn(api, 'get').mockResolvedValue({ status: 'pending', preview });
  const claim = jest.spyOn(api, 'post').mockResolvedValue({ payload, fingerprint: 'f' });
  const write = jest.spyOn(repository, 'importMarcadora').mockRejectedValue(new Error('disk'));
  await openAndAccept();
  expect(get).toHaveBeenCalledWith('/me/equipment/transfers/ABC');
  expect(shownText()).toContain('Something went wrong');

  get.mockResolvedValue({ status: 'claimed', preview });
  await openAndAccept();
  expect(currentRoute()?.name).toBe('TransferIn');

  write.mockRestore();
  await press('ACCEPT & IMPORT');
  expect(claim).toHaveBeenCalledTimes(1);
  expect((await repository.get(id))?.provenance).toMatchObject([{ to: 'ROOK', fingerprint: 'f' }]);
  expect(currentRoute()).toMatchObject({ name: 'MarcadoraDetail', params: { id } });
});

test.each([{ name: 7 }, { brand: {} }, { kind: ['tank'] }, { counts: null }, { counts: { ...counts, bbs: {} } }])(
  'a preview with %j is refused before the code is used up',
  async (odd) => {
    jest.spyOn(api, 'get').mockResolvedValue({ status: 'pending', preview: { ...preview, ...odd } });
    await renderScreen('TransferIn', TransferIn, { user: { callsign: 'ROOK' } });
    await type('CLAIM CODE', 'odd');
    await press('PREVIEW');
    expect(shownText()).toContain('Something went wrong');
    expect(shownText()).not.toContain('ACCEPT');
  },
);
