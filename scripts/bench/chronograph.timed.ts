/** Times a second of listening, from the microphone's samples to the speed, with a shot about every second. */
import { createPlateLearner, plateSearch } from '#/chrono/acoustic/learning';
import { calmLane, record } from '../samples/recordings/lane';
import { calibrate, listen, measure } from '../samples/recordings/session';
import { reportTimes, timeOf } from './timing';

// Making sound is slow on Hermes: the calibration gets one shot for each step.
const profiles = calibrate(calmLane(), [true]);

for (const rate of [44100, 48000]) {
  const lane = calmLane({ rate });
  const whole = record(lane, { hits: [true, true, true], pauseS: 1 });
  // Without most of the quiet before the first shot.
  const recording = { ...whole, samples: whole.samples.subarray(rate) };
  const time = (name: string, job: () => unknown) =>
    reportTimes(`1 s of ${name} at ${rate / 1000} kHz`, [(timeOf(job, 5) * rate) / recording.samples.length]);

  time('measuring', () => measure(lane, recording, profiles));
  time('calibrating', () => {
    const plate = createPlateLearner();
    const search = plateSearch(profiles.marcadora, lane, (_, impact) => impact && plate.feed(impact));
    listen(recording, search);
  });
}
