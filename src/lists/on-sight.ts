/**
 * Does something as soon as the user sees an element: at once, or when they come back to it from another screen. Answers
 * with what makes it wait no longer.
 */
export function onSight(element: Element, act: () => void): () => void {
  const observer = new IntersectionObserver(entries => {
    if (!entries.at(-1)!.isIntersecting) return;
    observer.disconnect();
    act();
  });
  observer.observe(element);
  return () => observer.disconnect();
}
