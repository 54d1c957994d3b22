const pending = new Set<ReturnType<typeof setTimeout>>();

/** A timeout that outlives a weapon swap or a cleared field, but not the visit to the range. */
export function later(ms: number, job: () => void): void {
  const timer = setTimeout(() => {
    pending.delete(timer);
    job();
  }, ms);
  pending.add(timer);
}

export function cancelTimers(): void {
  for (const timer of pending) clearTimeout(timer);
  pending.clear();
}
