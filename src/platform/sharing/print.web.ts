import type { Print } from './contract';

/** Stays until the next job: on a phone `print` returns while its dialog still needs the page. */
let lastFrame: HTMLIFrameElement | undefined;

export const print: Print = {
  async a4({ html, title }) {
    const frame = document.createElement('iframe');
    frame.title = title;
    frame.inert = true;
    // No script runs in it. The two rights are what printing it from here takes.
    frame.sandbox.add('allow-same-origin', 'allow-modals');
    // With `display: none` some browsers print an empty page.
    frame.style.cssText = 'position: fixed; top: 0; width: 0; height: 0; border: 0';
    frame.srcdoc = html;
    lastFrame?.remove();
    lastFrame = frame;
    await new Promise((resolve) => {
      frame.onload = resolve;
      document.body.append(frame);
    });
    if (!frame.contentWindow?.print) return false;
    frame.contentWindow.print();
    return true;
  },
};
