// For the code of a `.page.ts`, which runs inside a `WebPage` and is the same on both platforms.

const { ReactNativeWebView: phone } = globalThis as { ReactNativeWebView?: { postMessage(text: string): void } };

/** Android's web view has a process of its own. A browser may run a frame on the thread of the page round it. */
export const sharesAppThread = !phone;

export function sendToApp(text: string): void {
  if (phone) phone.postMessage(text);
  else parent.postMessage(text, '*');
}

export function onAppMessage(receive: (text: string) => void): void {
  if (phone) document.addEventListener('message', (event) => receive((event as MessageEvent).data));
  else addEventListener('message', ({ source, data }) => source === parent && receive(data));
}
