import { computed, signal } from '@preact/signals';
import { settings } from './settings';

const wakings = signal(0);
document.addEventListener('visibilitychange', () => {
  if (!document.hidden) wakings.value++;
});

/** Another one whenever time may have passed that the user hasn't spent here: the phone has slept, or a session was over. */
export const awakening = computed(() => `${wakings.value} ${settings.sessionID}`);
