/** @jest-environment jsdom */
import { act, type ComponentProps, type PropsWithChildren } from 'react';
import { createRoot } from 'react-dom/client';
import { openStage } from '#/core/navigation/stage';
import { takeZeroingIntent } from '#/core/navigation/zeroingIntent';
import { MarcadoraSight } from './MarcadoraSight';

jest.mock('#/equipment/registry/store', () => {
  const sight = { heightCm: 4, unit: 'mrad', clickValue: 0.1, zeros: [] };
  return { useEquipment: () => ({ list: [{ id: 'm4', kind: 'primary', status: 'active', setup: {}, sight }] }) };
});
jest.mock('#/equipment/registry/repository', () => ({}));
jest.mock('#/equipment/logs/logKit', () => ({}));
jest.mock('#/core/navigation/stage', () => ({ openStage: jest.fn() }));
jest.mock('#/account/session', () => ({ useSession: () => ({ lang: 'en' }) }));
jest.mock('#/ui/display/OpsLoader', () => ({ OpsLoader: () => null }));
jest.mock('#/ui/display/SectionHeader', () => ({ SectionHeader: () => null }));
jest.mock('#/ui/page/ToolScaffold', () => ({ ToolScaffold: ({ children }: PropsWithChildren) => children }));
jest.mock('#/ui/fields/NumField', () => ({}));
jest.mock('@react-navigation/native', () => ({ DefaultTheme: {} }));

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

test('the range opens knowing the replica and the distance to zero, for that one visit', async () => {
  jest.mocked(openStage).mockImplementation(takeZeroingIntent);
  const place = document.body.appendChild(document.createElement('div'));
  const props = { route: { params: { id: 'm4' } } } as ComponentProps<typeof MarcadoraSight>;
  await act(async () => createRoot(place).render(<MarcadoraSight {...props} />));

  const rows = [...place.querySelectorAll<HTMLElement>('[role=button]')].filter((one) => one.textContent === 'ZERO');
  await act(async () => rows[2].click());
  expect(openStage).toHaveReturnedWith({ marcadoraId: 'm4', distM: 40 });
  expect(takeZeroingIntent()).toBeNull();
});
