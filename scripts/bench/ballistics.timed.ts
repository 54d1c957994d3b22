/** Times what the hop-up lab computes on every change of an input. */
import { simulate } from '#/ballistics/trajectory';
import { conf } from '#/core/conf';
import { type LabInput, solveLab } from '#/tools/hopup/lab';
import { flownTable } from '#/tools/hopup/rangeTable';
import { reportTimes, timeOf } from './timing';

const { defaults } = conf.tools;

/** Every combination, so that each run times the same shots. */
const inputs: LabInput[] = [];
// Four speeds, three masses, five distances and two winds make 120 inputs. The chronograph fields
// repeat the speed and mass of the loop.
for (const fps of [280, 330, 400, 500])
  for (const massG of [0.2, 0.28, 0.4])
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

/** What `prepare` does is not timed. */
const time = (name: string, prepare: (input: LabInput) => () => unknown) =>
  reportTimes(
    name,
    inputs.map((input) => timeOf(prepare(input), 2)),
  );

// Solving happens while preparing, so only `simulate` is timed. An input without a shot times an
// almost empty call.
time('one BB in flight', (input) => {
  const { shot } = solveLab(input);
  return () => shot && simulate(shot.params);
});
// Nothing is prepared here: the solving has to lie inside the inner function to be counted,
// together with the table.
time('whole lab, new shot', (input) => () => {
  const { shot } = solveLab(input);
  if (shot) flownTable(shot.trajectory, shot.metrics);
});
// The first solution is made untimed and handed in as the previous result. Only `hop` differs from
// it, going from null to 0.5.
time('whole lab, hop moved', (input) => {
  const last = solveLab(input);
  return () => solveLab({ ...input, hop: 0.5 }, last);
});
