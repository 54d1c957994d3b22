/** Times what the hop-up lab computes on every change of an input. */
import { performance } from 'node:perf_hooks';
import { BB_MASSES } from '#/ballistics/physics';
import { simulate } from '#/ballistics/trajectory';
import { conf } from '#/core/conf';
import { type LabInput, solveLab } from '#/tools/hopup/lab';
import { flownTable } from '#/tools/hopup/rangeTable';

const { defaults } = conf.tools;

/** Every combination, so that each run times the same shots. */
const inputs: LabInput[] = [];
for (const fps of [280, 330, 400, 500])
  for (const massG of BB_MASSES)
    for (const targetM of [10, 25, 40, 55, 70])
      for (const windMps of [0, 4])
        inputs.push({
          fps,
          massG,
          targetM,
          hop: null,
          config: {
            eMinJ: conf.regulation.minImpactEnergyJ,
            shotHeightM: defaults.shotHeightM,
            sightCm: defaults.sightCm,
            diameterMm: defaults.diameterMm,
            ...defaults.atmos,
            inclineDeg: 0,
            shotDirDeg: 0,
            windFromDeg: 60,
            windMps,
            chronoLock: false,
            chronoFps: fps,
            chronoMassG: massG,
          },
        });

report(
  'one BB in flight',
  (input) => solveLab(input),
  ({ shot }) => shot && simulate(shot.params),
);
report(
  'whole lab, new shot',
  (input) => input,
  (input) => {
    const { shot } = solveLab(input);
    if (shot) flownTable(shot.trajectory, shot.metrics);
  },
);
report(
  'whole lab, hop moved',
  (input) => ({ input: { ...input, hop: 0.5 }, last: solveLab(input) }),
  ({ input, last }) => solveLab(input, last),
);

/** What `prepare` makes is not timed, and not kept: hundreds of trajectories in memory slow down every new one. */
function report<T>(name: string, prepare: (input: LabInput) => T, run: (prepared: T) => unknown): void {
  // The best of many rounds, because whatever else the machine does only adds time.
  const best = inputs.map(() => Number.POSITIVE_INFINITY);
  for (let round = 0; round < 20; round++)
    inputs.forEach((input, i) => {
      const prepared = prepare(input);
      const start = performance.now();
      run(prepared);
      best[i] = Math.min(best[i], performance.now() - start);
    });
  best.sort((a, b) => a - b);
  const at = (share: number) => `${best[Math.floor(share * (best.length - 1))].toFixed(2)} ms`;
  console.log(`${name.padEnd(22)} median ${at(0.5)}   95th percentile ${at(0.95)}   slowest ${at(1)}`);
}
