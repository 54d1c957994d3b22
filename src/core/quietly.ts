/** For what must not fail its caller, such as playing a sound or tidying up. */
export function quietly<Result>(job: () => Result, onError?: (error: unknown) => void): Result | undefined {
  try {
    return job();
  } catch (error) {
    onError?.(error);
  }
}
