import type { WebPageHandle } from '#/platform/view/webPageProps';
import { type Answer, type Job, READY } from './protocol';
import { hostedPage } from './VisionHost';
import html from './vision.page.json';

/** Many times what a slow phone needs for its largest photo. */
const PATIENCE_MS = 30_000;
/** The page holds on to the memory of its last photo, so it doesn't stay for long. */
const IDLE_MS = 60_000;

class PageCrash extends Error {}

interface Page {
  ask(job: string): Promise<string>;
}

let page: Page | null = null;
let opened = 0;
let idleTimer: ReturnType<typeof setTimeout> | undefined;
let queue: Promise<unknown> = Promise.resolve();

function close(): void {
  page = null;
  hostedPage.set(null);
}

function open(): Page {
  const handle: { current: WebPageHandle | null } = { current: null };
  let waiting: { job: string; resolve(answer: string): void; reject(error: Error): void } | null = null;
  let isReady = false;

  const send = () => isReady && waiting && handle.current?.send(waiting.job);
  const onMessage = (text: string) => {
    if (text === READY) {
      isReady = true;
      send();
    } else {
      waiting?.resolve(text);
      waiting = null;
    }
  };
  const giveUp = (error: Error) => {
    if (page === self) close();
    waiting?.reject(error);
  };
  const self: Page = {
    ask(job) {
      const timer = setTimeout(() => giveUp(new Error('The vision page did not answer')), PATIENCE_MS);
      return new Promise<string>((resolve, reject) => {
        waiting = { job, resolve, reject };
        send();
      }).finally(() => clearTimeout(timer));
    },
  };
  const onFailure = (failure: string) => giveUp(new PageCrash(`The vision page failed: ${failure}`));
  hostedPage.set({ key: ++opened, props: { ref: handle, html, onMessage, onFailure } });
  return self;
}

function ask(job: string): Promise<string> {
  page ??= open();
  return page.ask(job);
}

async function run(job: Job): Promise<unknown> {
  clearTimeout(idleTimer);
  try {
    const text = JSON.stringify(job);
    // Android ends a web view when memory is short, as it is just after a photo. A fresh one gets one more try.
    const reply = await ask(text).catch((error) => (error instanceof PageCrash ? ask(text) : Promise.reject(error)));
    const answer: Answer = JSON.parse(reply);
    if ('error' in answer) throw new Error(answer.error);
    return answer.result;
  } finally {
    idleTimer = setTimeout(close, IDLE_MS);
  }
}

/** Has the vision page do a job. They take turns, so that only one decoded photo is in memory. */
export function runOnPage<Result>(job: Job): Promise<Result> {
  const result = queue.then(() => run(job));
  queue = result.catch(() => {});
  return result as Promise<Result>;
}
