/** The app's mark. Drawn in the page: as an image it would cost the first screen a document of its own. */
export const Logo = () => (
  <svg class="logo" viewBox="0 0 48 48" aria-hidden="true">
    <circle cx="23" cy="23" r="17" />
    <path d="M29 29l13 13" />
    <path d="M16.500 30a6.500 5 0 0 1 13 0" stroke-width="4" />
    <circle cx="23" cy="19" r="3.5" class="head" />
  </svg>
);
