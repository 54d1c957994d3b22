/** In a browser each is a bundle of its own, which the first load leaves out. */
export const TRANSLATIONS = {
  es: () => import('./catalogs/es'),
  de: () => import('./catalogs/de'),
  ja: () => import('./catalogs/ja'),
  fr: () => import('./catalogs/fr'),
  it: async () => ({ default: {} }),
  pl: async () => ({ default: {} }),
  pt: async () => ({ default: {} }),
  'zh-Hant': () => import('./catalogs/zh-Hant'),
  cs: () => import('./catalogs/cs'),
  sv: () => import('./catalogs/sv'),
  fi: () => import('./catalogs/fi'),
  da: () => import('./catalogs/da'),
  no: () => import('./catalogs/no'),
  ko: () => import('./catalogs/ko'),
  ru: async () => ({ default: {} }),
};
