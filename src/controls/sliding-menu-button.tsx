import { Menu } from 'lucide-preact';
import { text } from '../localization/text';
import { isMenuOpen } from '../shell/viewport';
import { Button } from './button';

/** Stands at the left of the title bar of every top-level screen. */
export const SlidingMenuButton = () => (
  <Button
    item="slidingmenu"
    look="icon"
    label={text('common.Menu')}
    onClick={() => (isMenuOpen.value = true)}
  >
    <Menu />
  </Button>
);
