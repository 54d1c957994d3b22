/** The two kinds of clock by which figures behave. */

export function createTicker(everyMs: number, tick: () => void) {
  let timer: ReturnType<typeof setInterval> | undefined;
  return {
    start(): void {
      timer ??= setInterval(tick, everyMs);
    },
    stop(): void {
      clearInterval(timer);
      timer = undefined;
    },
  };
}

/** At most one pending job for each target: a new one takes the place of the old. */
export function createTargetTimers() {
  const pending = new Map<number, ReturnType<typeof setTimeout>>();

  function cancel(id: number): void {
    clearTimeout(pending.get(id));
    pending.delete(id);
  }

  function arm(id: number, ms: number, job: () => void): void {
    cancel(id);
    const fire = () => {
      pending.delete(id);
      job();
    };
    pending.set(id, setTimeout(fire, ms));
  }

  return { arm, cancel, cancelAll: () => [...pending.keys()].forEach(cancel) };
}
