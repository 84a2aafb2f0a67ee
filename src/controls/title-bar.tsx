import type { ComponentChildren } from 'preact';

/** The bar at the top of a screen: at most one button or two on either side, and the title between them. */
export function TitleBar(props: { title: string; left?: ComponentChildren; right?: ComponentChildren }) {
  return (
    <header class="title-bar">
      <div>{props.left}</div>
      <h1>{props.title}</h1>
      <div>{props.right}</div>
    </header>
  );
}
