import type { ComponentChild } from 'preact';

/** Texts of the string tables whose only markup is `<br>`: it breaks the line, everything else is text. */
const split = (text: string) => text.trim().split(/\s*<br>\s*/);

export const TextLines = ({ text }: { text: string }) => (
  <>{split(text).flatMap((line, i): ComponentChild[] => (i === 0 ? [line] : [<br key={i} />, line]))}</>
);

export const inOneLine = (text: string) => split(text).join(' ');
