/** Times a second of listening, from the microphone's samples to the speed, with a shot about every second. */
import { createPlateLearner, plateSearch } from '#/chrono/acoustic/learning';
import { calmLane, record } from '../samples/recordings/lane';
import { calibrate, listen, measure } from '../samples/recordings/session';
import { reportTimes, timeOf } from './timing';

const profiles = calibrate(calmLane());

for (const rate of [44100, 48000]) {
  const lane = calmLane({ rate });
  const recording = record(lane, { hits: Array(8).fill(true), pauseS: 1 });
  const time = (name: string, job: () => unknown) =>
    reportTimes(`1 s of ${name} at ${rate / 1000} kHz`, [(timeOf(job, 5) * rate) / recording.samples.length]);

  time('measuring', () => measure(lane, recording, profiles));
  time('calibrating', () => {
    const plate = createPlateLearner();
    const search = plateSearch(profiles.marcadora, lane, (_, impact) => impact && plate.feed(impact));
    listen(recording, search);
  });
}
