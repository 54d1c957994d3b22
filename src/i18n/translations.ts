/** In a browser each is a bundle of its own, which the first load leaves out. */
export const TRANSLATIONS = {
  es: async () => ({ default: {} }),
  de: async () => ({ default: {} }),
  ja: async () => ({ default: {} }),
  fr: async () => ({ default: {} }),
  it: async () => ({ default: {} }),
  pl: async () => ({ default: {} }),
  pt: async () => ({ default: {} }),
  'zh-Hant': async () => ({ default: {} }),
  cs: async () => ({ default: {} }),
  sv: async () => ({ default: {} }),
  fi: async () => ({ default: {} }),
  da: async () => ({ default: {} }),
  no: async () => ({ default: {} }),
  ko: async () => ({ default: {} }),
  ru: async () => ({ default: {} }),
};
