/** What keeps a form from being saved, one line for each thing. */
export const MissingLines = ({ lines }: { lines: readonly string[] }) =>
  lines.length > 0 ? (
    <ul class="missing" role="alert" data-item="errPanel">
      {lines.map(line => (
        <li key={line}>{line}</li>
      ))}
    </ul>
  ) : null;
