import type { SetPageLanguage } from './contract';

// Android goes by the phone's own list of languages.
export const setPageLanguage: SetPageLanguage = () => {};
