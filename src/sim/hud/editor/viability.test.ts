import { targetViability } from './viability';

const tipsOf = (...shot: Parameters<typeof targetViability>) => targetViability(...shot).tips;

test('within the effective range there is a tip only for a holdover worth the name', () => {
  expect(tipsOf(330, 0, 0.2, 0)).toEqual([]);
  expect(tipsOf(330, 0, 0.2, 10)).toEqual([]);
  const [tip] = tipsOf(330, 0, 0.2, 25);
  expect(tip).toMatchObject({ severity: 'good', key: 'tools.hop_tip_elevate', vars: { m: '25 m' } });
  expect(Number(tip.vars?.deg)).toBeGreaterThanOrEqual(1);
  expect(tipsOf(330, 60, 0.2, 25)).toEqual([]);
});

test('the effective range has half a metre of grace, whatever the hop', () => {
  const { effRangeM } = targetViability(330, 0, 0.2, 25);
  expect(targetViability(330, 150, 0.2, effRangeM + 0.5, -1)).toMatchObject({ effective: true, effRangeM });
  expect(targetViability(330, 0, 0.2, effRangeM + 0.51).effective).toBe(false);
  expect(targetViability(330, 0, 0.2, 25, 0.6).effRangeM).toBeLessThan(effRangeM);
});

test('beyond it the tips tell what is left of the BB, if it arrives at all', () => {
  const [arrives, fix] = tipsOf(330, 60, 0.2, 40);
  expect(arrives).toMatchObject({ severity: 'bad', vars: { m: '40 m', j: expect.stringMatching(/^0\.[012]\d$/) } });
  expect(fix.key).toBe('tools.hop_tip_impossible_fix');
  expect(tipsOf(330, 0, 0.2, 70)[0].vars?.j).toBe('<0.1');
});
