import '../localization/crm-texts';
import '../resources/main.css';
import '../resources/records.css';
import '../resources/activities.css';
import '../resources/days.css';
import './record-kinds';
import { effect } from '@preact/signals';
import { CardStack } from '../controls/card-stack';
import { keepSession } from '../data/session';
import { home, isMenuOpen, type Screen } from '../shell/viewport';
import { sessionKeeper } from '../signin/renewal';
import { isOffered, mainCards } from './main-cards';
import { Shield, SlidingMenu } from './sliding-menu';

/** The app's home after sign-in: the top-level screens, and the menu that leads to them. */
export function createMainView(): Screen {
  keepSession(sessionKeeper);

  // Rights can arrive, or change, after the first card was chosen.
  effect(() => {
    const active = mainCards.find(card => card.screen === home.active.value);
    if (!active || !isOffered(active)) home.show(mainCards.find(isOffered)!.screen);
  });

  return {
    view: 'crmmain',
    draw: () => (
      <div class={isMenuOpen.value ? 'main menu-open' : 'main'}>
        <SlidingMenu
          open={({ screen, reset }) => {
            reset?.();
            home.show(screen);
          }}
        />
        <div class="page">
          <CardStack cards={home} inert={isMenuOpen.value} />
          <Shield />
        </div>
      </div>
    ),
  };
}
