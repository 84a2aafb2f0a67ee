/** What keeps a form from being saved, one line for each thing. */
export const MissingLines = ({ lines }: { lines: readonly string[] }) =>
  lines.length > 0 ? (
    <div class="missing" role="alert" data-item="errPanel">
      <ul>
        {lines.map(line => (
          <li key={line}>{line}</li>
        ))}
      </ul>
    </div>
  ) : null;
