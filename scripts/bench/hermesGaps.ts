// What the phone has and the bare Hermes lacks, good enough for ASCII and for timing.

globalThis.TextEncoder ??= class {
  encode = (text: string) => Uint8Array.from(text, (letter) => letter.charCodeAt(0));
} as typeof TextEncoder;

globalThis.TextDecoder ??= class {} as typeof TextDecoder;

globalThis.crypto ??= { getRandomValues: (bytes: Uint8Array) => bytes.fill(7) } as unknown as Crypto;

globalThis.Intl ??= {
  Collator: class {
    compare = (a: string, b: string) => a.localeCompare(b);
  },
} as unknown as typeof Intl;
