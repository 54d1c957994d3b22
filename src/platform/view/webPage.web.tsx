import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import type { WebPageProps } from './webPageProps';

/** The sandbox keeps the page away from everything that the app stores. */
export function WebPage({ ref, label, url, html, onMessage, onFailure, style }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  // A sandboxed page has no origin that could be named.
  useImperativeHandle(ref, () => ({ send: (text) => frame.current?.contentWindow?.postMessage(text, '*') }), []);

  const receive = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source && source === frame.current?.contentWindow && typeof data === 'string') onMessage?.(data);
  });
  useEffect(() => {
    const listener = (event: MessageEvent) => receive(event);
    window.addEventListener('message', listener);
    return () => window.removeEventListener('message', listener);
  }, []);

  const fail = useEffectEvent((...failure: Parameters<NonNullable<typeof onFailure>>) => onFailure?.(...failure));
  useEffect(() => {
    if (url === undefined) return;
    // A frame keeps quiet about a page that could not be loaded.
    const abort = new AbortController();
    fetch(url, { mode: 'no-cors', signal: abort.signal }).then(
      ({ ok, type, status }) => !ok && type !== 'opaque' && !abort.signal.aborted && fail('http', { url, status }),
      (error) => !abort.signal.aborted && fail('load', error),
    );
    return () => abort.abort();
  }, [url]);

  return (
    <View style={style}>
      <iframe
        ref={frame}
        title={label}
        sandbox="allow-scripts"
        src={url}
        srcDoc={html}
        style={{ position: 'absolute', width: '100%', height: '100%', border: 0 }}
      />
    </View>
  );
}
