/** In a browser each is a bundle of its own, which the first load leaves out. */
export const TRANSLATIONS = {
  es: () => import('./catalogs/es'),
  de: () => import('./catalogs/de'),
  ja: () => import('./catalogs/ja'),
  fr: () => import('./catalogs/fr'),
  it: async () => ({ default: {} }),
  pl: async () => ({ default: {} }),
  pt: async () => ({ default: {} }),
  'zh-Hant': async () => ({ default: {} }),
  cs: async () => ({ default: {} }),
  sv: async () => ({ default: {} }),
  fi: async () => ({ default: {} }),
  da: async () => ({ default: {} }),
  no: async () => ({ default: {} }),
  ko: () => import('./catalogs/ko'),
  ru: async () => ({ default: {} }),
};
