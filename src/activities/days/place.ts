/**
 * Notes what the user reads at the top of a list of days. The answer puts it back there after other days and rows have
 * been drawn: not all browsers do that themselves.
 */
export function holdPlace(list: HTMLElement | null): () => void {
  const { top = 0 } = list?.getBoundingClientRect() ?? {};
  const isRead = (element: Element) => element.getBoundingClientRect().bottom > top;
  const place = (element: Element) => ({ element, at: element.getBoundingClientRect().top });
  const [day, ...nextDays] = [...(list?.querySelectorAll('section') ?? [])].filter(isRead).map(place);
  if (!day) return () => {};
  // Who reads a day from its beginning wants to see what comes first there.
  const rows = day.at < top - 1 ? [...day.element.querySelectorAll('li')].filter(isRead).map(place) : [];
  const places = [...rows, day, ...nextDays.map(({ element }) => ({ element, at: top }))];
  return () => {
    const left = places.find(({ element }) => element.isConnected);
    if (left) list!.scrollTop += left.element.getBoundingClientRect().top - left.at;
  };
}
