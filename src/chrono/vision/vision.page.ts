import { onAppMessage, sendToApp, sharesAppThread } from '#/platform/view/pageSide';
import type { MarkerDetection } from './contract';
import { decode, type Scan, scan } from './decode';
import { detectImpactsAuto, detectImpactsRed } from './impacts/detectImpacts';
import { detect } from './markers/detect';
import { type Answer, type Job, READY } from './protocol';

interface Task {
  job: Job;
  /** Null when the photo has yet to be decoded in colour. */
  scanned: Scan | null;
}

/** What was found in a photo before it is turned clockwise. */
function turned({ width, height, markers }: MarkerDetection, degrees: number): MarkerDetection {
  if (degrees === 0) return { width, height, markers };
  const quarter = markers.map(({ id, corners }) => ({
    id,
    corners: corners.map(({ x, y }) => ({ x: height - y, y: x })),
  }));
  return turned({ width: height, height: width, markers: quarter }, degrees - 90);
}

async function work({ job, scanned }: Task): Promise<unknown> {
  if (job.kind === 'red') return detectImpactsRed(await decode(job.photo), job.search, job.hsv);
  const photo = scanned?.grey ?? (await decode(job.photo));
  return job.kind === 'auto' ? detectImpactsAuto(photo, job.search) : turned(detect(photo), scanned?.rotation ?? 0);
}

async function answer(task: Task): Promise<string> {
  const outcome: Answer = await work(task).then(
    (result) => ({ result }),
    (error) => ({ error: String(error) }),
  );
  return JSON.stringify(outcome);
}

function onTask(receive: (task: Task) => void): void {
  onAppMessage(async (text) => {
    const job: Job = JSON.parse(text);
    receive({ job, scanned: job.kind === 'red' ? null : await scan(job.photo) });
  });
}

/** The worker runs this same script, so there is nothing to fetch. */
function relayToWorker(): void {
  const script = new Blob([document.currentScript?.textContent ?? ''], { type: 'text/javascript' });
  const worker = new Worker(URL.createObjectURL(script));
  worker.onmessage = ({ data }) => sendToApp(data);
  onTask((task) => worker.postMessage(task, task.scanned ? [task.scanned.grey.values.buffer] : []));
}

const isWorker = typeof document === 'undefined';
if (isWorker) {
  addEventListener('message', async ({ data }) => postMessage(await answer(data)));
  postMessage(READY);
} else if (sharesAppThread) {
  relayToWorker();
} else {
  onTask(async (task) => sendToApp(await answer(task)));
  sendToApp(READY);
}
