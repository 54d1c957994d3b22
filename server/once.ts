/** For a file that takes a while to build and never changes. */
export function once(build: () => Buffer): () => Buffer {
  let built: Buffer | undefined;
  return () => {
    built ??= build();
    return built;
  };
}
