import type { ComponentChild } from 'preact';

/** A text of the string tables whose only markup is `<br>`: it breaks the line, everything else is text. */
export function Lines({ text }: { text: string }) {
  const lines = text.trim().split(/\s*<br>\s*/);
  return <>{lines.flatMap((line, i): ComponentChild[] => (i === 0 ? [line] : [<br key={i} />, line]))}</>;
}
