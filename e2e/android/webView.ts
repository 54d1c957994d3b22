import { pixelsOf } from '../../scripts/samples/photos/photos';

type Listener = (event: { data: string }) => void;

/** A canvas that holds one whole picture. */
class OffscreenCanvas {
  private picture: unknown;
  getContext = () => this;
  getImageData = () => this.picture;
  drawImage(picture: unknown) {
    this.picture = picture;
  }
}

/**
 * Runs the script of a page that the app has bundled, with as much of a browser as reading a photo needs. Returns the
 * way to send it a message.
 */
export function runPage(html: string, toApp: (text: string) => void): (text: string) => void {
  const listeners: Listener[] = [];
  const browser = {
    globalThis: { ReactNativeWebView: { postMessage: toApp } },
    document: { addEventListener: (_type: string, listener: Listener) => listeners.push(listener) },
    OffscreenCanvas,
    createImageBitmap: async (blob: Blob) => ({
      ...(await pixelsOf(Buffer.from(await blob.arrayBuffer()))),
      close() {},
    }),
  };
  const script = html.slice(html.indexOf('<script>') + '<script>'.length, html.lastIndexOf('</script>'));
  new Function(...Object.keys(browser), script)(...Object.values(browser));
  return (data) => {
    for (const listener of listeners) listener({ data });
  };
}
