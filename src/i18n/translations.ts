/** In a browser each is a bundle of its own, which the first load leaves out. */
export const TRANSLATIONS = {
  es: () => import('./catalogs/es'),
  de: () => import('./catalogs/de'),
  ja: () => import('./catalogs/ja'),
  fr: () => import('./catalogs/fr'),
  it: () => import('./catalogs/it'),
  pl: () => import('./catalogs/pl'),
  pt: () => import('./catalogs/pt'),
  'zh-Hant': () => import('./catalogs/zh-Hant'),
  cs: () => import('./catalogs/cs'),
  sv: () => import('./catalogs/sv'),
  fi: () => import('./catalogs/fi'),
  da: () => import('./catalogs/da'),
  no: () => import('./catalogs/no'),
  ko: () => import('./catalogs/ko'),
  ru: () => import('./catalogs/ru'),
};
