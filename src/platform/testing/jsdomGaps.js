// What a browser has and jsdom lacks. Tests in plain Node need none of it.
if (typeof document !== 'undefined') {
  const { TextDecoder, TextEncoder } = require('node:util');
  Object.assign(globalThis, {
    IS_REACT_ACT_ENVIRONMENT: true,
    TextDecoder,
    TextEncoder,
    fetch: () => Promise.reject(new TypeError('Failed to fetch')),
    ResizeObserver: class {
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  });
}
