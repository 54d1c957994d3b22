declare module '*.png' {
  const source: import('react-native').ImageSourcePropType;
  export default source;
}

declare module '*.jpg' {
  const source: import('#/platform/media/contract').AssetRef;
  export default source;
}

declare module '*.glb' {
  const source: import('#/platform/media/contract').AssetRef;
  export default source;
}

declare module '*.wav' {
  const source: import('#/platform/media/contract').AssetRef;
  export default source;
}

/** Only a `.page.ts` can import styles. */
declare module '*.css';

/** The HTML that scripts/bundlePages.js makes of the `.page.ts` of the same name. */
declare module '*.page.json' {
  const html: string;
  export default html;
}
