import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** "load": it didn't arrive; "http": the server answered with an error; "process": the page crashed. */
export type WebPageFailure = 'load' | 'http' | 'process';

export interface WebPageHandle {
  /** The page takes it with `onAppMessage` of pageSide.ts. What is sent before it listens is lost. */
  send(text: string): void;
}

interface Props {
  ref?: Ref<WebPageHandle>;
  /** What a browser's screen reader calls the frame. */
  label?: string;
  /**
   * Called with each text that the page sends: with `ReactNativeWebView.postMessage(text)` on Android and with
   * `parent.postMessage(text, '*')` in a browser.
   */
  onMessage?: (text: string) => void;
  onFailure?: (failure: WebPageFailure, details: unknown) => void;
  style?: StyleProp<ViewStyle>;
}

export type WebPageProps = Props & ({ url: string; html?: undefined } | { html: string; url?: undefined });
