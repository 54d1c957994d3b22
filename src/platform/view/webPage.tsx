import { useImperativeHandle, useRef } from 'react';
import { WebView } from 'react-native-webview';
import type { WebPageProps } from './webPageProps';

/** Without an address of its own a page sends no referrer, which OpenStreetMap asks of those who load its tiles. */
const OWN_ADDRESS = 'https://halvorex.app/';

/** A page in a box of its own. It gets every drag and pinch. */
export function WebPage({ ref, url, html, onMessage, onFailure, style }: WebPageProps) {
  const view = useRef<WebView>(null);
  useImperativeHandle(ref, () => ({ send: (text) => view.current?.postMessage(text) }), []);

  return (
    <WebView
      ref={view}
      source={url === undefined ? { html, baseUrl: OWN_ADDRESS } : { uri: url }}
      originWhitelist={['*']}
      // A page from outside stays on the web. The list above would hand other addresses to other apps instead.
      onShouldStartLoadWithRequest={(request) => url === undefined || /^https?:\/\//i.test(request.url)}
      javaScriptEnabled
      domStorageEnabled
      scrollEnabled={false}
      androidLayerType="hardware"
      mixedContentMode="never"
      cacheEnabled
      cacheMode="LOAD_DEFAULT"
      // Its own error view names the address.
      renderError={() => <></>}
      onMessage={({ nativeEvent }) => onMessage?.(nativeEvent.data)}
      onError={({ nativeEvent }) => onFailure?.('load', nativeEvent)}
      onHttpError={({ nativeEvent }) => onFailure?.('http', nativeEvent)}
      onRenderProcessGone={({ nativeEvent }) => onFailure?.('process', nativeEvent)}
      style={style}
    />
  );
}
