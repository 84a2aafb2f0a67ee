/*
 * Draws the menu of top-level screens and the shield that covers the main view while it is open.
 * Both follow the shared isMenuOpen signal, and an entry, a swipe, Escape and the shield close the
 * menu through hideMenu. Its entries come from mainCardGroups, less those that isOffered turns
 * down, followed by Help and logout, which don't depend on rights. Switching the screen is left to
 * the caller's open.
 */
import { signal } from '@preact/signals';
import { CircleHelp, type LucideIcon, Power } from 'lucide-preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { dropSecondTap } from '../controls/in-front';
import { onSwipeLeft } from '../controls/swipe';
import { text } from '../localization/text';
import { openHelp } from '../settings/help';
import { logout } from '../shell/device';
import { begin } from '../shell/load-mask';
import { isMenuOpen } from '../shell/viewport';
import { isOffered, type MainCard, mainCardGroups } from './main-cards';

const hideMenu = () => {
  isMenuOpen.value = false;
};

/** The entry tapped last. Screens that come in another way leave it where it is. */
const highlighted = signal<MainCard | undefined>(undefined);

function Entry(props: {
  item: string;
  icon: LucideIcon;
  text: string;
  isHighlighted?: boolean;
  tap: () => void;
}) {
  const { icon: Icon } = props;
  return (
    <button
      type="button"
      data-item={props.item}
      aria-current={props.isHighlighted ? 'page' : undefined}
      onClick={() => {
        // The menu closes first, so that the tapped action starts with isMenuOpen already false.
        hideMenu();
        begin(props.tap);
      }}
    >
      <Icon /> {props.text}
    </button>
  );
}

/** The way between the top-level screens. It lies under the main view, which slides aside to uncover it. */
export function SlidingMenu({ open }: { open: (card: MainCard) => void }) {
  const menu = useRef<HTMLElement>(null);
  // An inert element can't take the focus, so this waits until the render has taken inert off the
  // nav. Closing runs the cleanup, which removes the Escape listener and hands the focus back to
  // where it was before the menu opened.
  useLayoutEffect(() => {
    if (!isMenuOpen.value) return;
    const before = document.activeElement as HTMLElement;
    // Help is drawn whatever the rights are, so there is a first button even when no card is
    // offered.
    menu.current!.querySelector('button')!.focus();
    dropSecondTap();
    const press = ({ key }: KeyboardEvent) => key === 'Escape' && hideMenu();
    window.addEventListener('keydown', press);
    return () => {
      window.removeEventListener('keydown', press);
      before.focus({ preventScroll: true });
      dropSecondTap();
    };
  }, [isMenuOpen.value]);
  return (
    <nav
      ref={menu}
      class="sliding-menu"
      data-view="ostrelCrmSlidingMenu"
      inert={!isMenuOpen.value}
      {...onSwipeLeft(hideMenu)}
    >
      {mainCardGroups.map(group => {
        // Without the check for none, a group whose cards are all withheld would leave an empty
        // div behind.
        const offered = group.filter(isOffered);
        if (offered.length === 0) return null;
        return (
          <div key={group} class="group">
            {offered.map(card => (
              <Entry
                key={card.item}
                item={card.item}
                icon={card.icon}
                text={text(card.text)}
                isHighlighted={highlighted.value === card}
                tap={() => {
                  highlighted.value = card;
                  open(card);
                }}
              />
            ))}
          </div>
        );
      })}
      <Entry item="menuItemHelp" icon={CircleHelp} text="Help" tap={openHelp} />
      <Entry
        item="menuItemLogout"
        icon={Power}
        text={text('common.settings.LogOut')}
        tap={() => logout(true)}
      />
    </nav>
  );
}

/** Lies over the main view while the menu is open: a tap or a swipe to the left on it closes the menu. */
export function Shield() {
  if (!isMenuOpen.value) return null;
  return (
    <button
      type="button"
      class="shield"
      aria-label={text('tarvik.common.Back')}
      onClick={hideMenu}
      {...onSwipeLeft(hideMenu)}
    />
  );
}
