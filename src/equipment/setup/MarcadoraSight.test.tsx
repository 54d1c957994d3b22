/** @jest-environment jsdom */
import { press, renderScreen } from '#/app/testing/render';
import * as stage from '#/core/navigation/stage';
import { takeZeroingIntent } from '#/core/navigation/zeroingIntent';
import { create, setSight } from '#/equipment/registry/repository';
import { refresh } from '#/equipment/registry/store';
import { MarcadoraSight } from './MarcadoraSight';

test('the range opens knowing the replica and the distance to zero, for that one visit', async () => {
  const { id } = await create();
  await setSight(id, () => ({ heightCm: 4, unit: 'mrad', clickValue: 0.1, zeros: [] }));
  await refresh();
  const openStage = jest.spyOn(stage, 'openStage').mockImplementation(takeZeroingIntent);
  await renderScreen('MarcadoraSight', MarcadoraSight, { params: { id } });

  await press('ZERO', 2);
  expect(openStage).toHaveReturnedWith({ marcadoraId: id, distM: 40 });
  expect(takeZeroingIntent()).toBeNull();
});
