/** A sound that fails is never worth a failure of whoever asked for it. */
export function attempt<Result>(job: () => Result, onError?: (error: unknown) => void): Result | undefined {
  try {
    return job();
  } catch (error) {
    onError?.(error);
  }
}
