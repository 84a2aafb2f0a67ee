/** How long the page is busy with some work and the frame that shows it: script, style, layout and paint. */
export const timeFrame = (work: () => void) =>
  new Promise<number>(resolve => {
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel();
      const start = performance.now();
      // A message has to wait for the frame.
      port1.onmessage = () => resolve(performance.now() - start);
      work();
      port2.postMessage(null);
    });
  });

/** An element as data, so that nothing but the calls that make it is timed. */
interface Plan {
  tag: string;
  /** What a field holds is no attribute. */
  value?: string;
  attributes: [name: string, value: string][];
  children: (Plan | string)[];
}

export const plan = (element: Element): Plan => ({
  tag: element.localName,
  value: element instanceof HTMLInputElement && element.type !== 'checkbox' ? element.value : undefined,
  attributes: Array.from(element.attributes, ({ name, value }) => [name, value]),
  children: Array.from(element.childNodes, node => (node instanceof Element ? plan(node) : node.nodeValue!)),
});

export function make({ tag, value, attributes, children }: Plan): Element {
  const element = document.createElement(tag);
  for (const [name, value] of attributes) element.setAttribute(name, value);
  for (const child of children) {
    element.appendChild(typeof child === 'string' ? document.createTextNode(child) : make(child));
  }
  if (value !== undefined) (element as HTMLInputElement).value = value;
  return element;
}
