import labels from './tables/field-labels.json';

/** The English caption of an element on the back end's own contact or client screen, by the element's name. No screen needs it yet. */
export function getFieldLabel(area: 'Contacts' | 'Clients', name: string): string | undefined {
  const captions: Partial<Record<string, string>> = labels[area];
  return captions[name];
}
