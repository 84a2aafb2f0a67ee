const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** One element that holds a text. */
export const toXmlTag = (name: string, value: string) =>
  `<${name}>${value.replace(/[&<>"]/g, character => entities[character]!)}</${name}>`;
