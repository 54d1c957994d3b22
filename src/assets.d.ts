declare module '*.png' {
  const source: import('react-native').ImageSourcePropType;
  export default source;
}

/** The HTML that scripts/bundlePages.js makes of the `.page.ts` of the same name. */
declare module '*.page.json' {
  const html: string;
  export default html;
}
