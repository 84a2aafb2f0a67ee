import { ChevronLeft } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { text } from '../localization/text';
import { Button } from './button';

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

/** Leads back to the screen before, from the left of the bar. */
export const BackButton = ({ item, onClick }: { item: string; onClick: () => void }) => (
  <Button item={item} look="icon" label={text('tarvik.common.Back')} onClick={onClick}>
    <ChevronLeft />
  </Button>
);

/** Leaves a screen without what was asked for. */
export const CancelButton = ({ item, onClick }: { item: string; onClick: () => void }) => (
  <Button item={item} onClick={onClick}>
    {text('tarvik.common.Cancel')}
  </Button>
);
