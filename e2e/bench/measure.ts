/** An action for the page to perform: a click on an element, or typing into it. */
export interface Step {
  selector: string;
  text?: string;
  /** Names the element whose text changes once the result is shown. */
  result: string;
}

let began = 0;

// Filters are debounced, so the measurement starts when the delay ends.
const { setTimeout } = window;
window.setTimeout = ((run: () => void, delay?: number) => {
  const begin = () => {
    began = performance.now();
    run();
  };
  return setTimeout(delay === 1000 ? begin : run, delay);
}) as typeof setTimeout;

/** Returns the milliseconds from an action until its result is painted. */
export async function measure({ selector, text, result }: Step): Promise<number> {
  const look = () => document.querySelector(result)?.textContent;
  const before = look();
  const element = document.querySelector<HTMLInputElement>(selector)!;
  began = performance.now();
  if (text === undefined) element.click();
  else {
    element.value = text;
    element.dispatchEvent(new Event('input'));
  }
  while (look() === before) await new Promise((done) => requestAnimationFrame(done));
  // The frame that begins now shows the result; the message arrives when it is painted.
  const { port1, port2 } = new MessageChannel();
  await new Promise((done) => {
    port1.onmessage = done;
    port2.postMessage(null);
  });
  return performance.now() - began;
}
