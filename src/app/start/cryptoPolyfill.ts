import { random } from '#/platform/system/random';

// Hermes has no crypto object. Whatever makes keys, identifiers or hashes needs this one, so the root loads it first.
const scope = globalThis as { crypto?: Partial<Crypto> };

if (typeof scope.crypto?.getRandomValues !== 'function') {
  const getRandomValues = <Target extends ArrayBufferView | null>(target: Target): Target => {
    if (target) {
      const view = new Uint8Array(target.buffer, target.byteOffset, target.byteLength);
      view.set(random.bytes(view.length));
    }
    return target;
  };
  scope.crypto = Object.assign(scope.crypto ?? {}, { getRandomValues });
}
