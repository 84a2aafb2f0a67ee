interface Segment {
  value: string;
  item: string;
  text: string;
}

interface SegmentsProps {
  segments: readonly Segment[];
  value: string;
  /** Runs when the user taps another one. */
  onChoose: (value: string) => void;
}

/** A few choices side by side, of which one holds. */
export const Segments = ({ segments, value, onChoose }: SegmentsProps) => (
  <div class="segments">
    {segments.map(segment => (
      <button
        key={segment.value}
        type="button"
        data-item={segment.item}
        aria-pressed={value === segment.value}
        onClick={() => value === segment.value || onChoose(segment.value)}
      >
        {segment.text}
      </button>
    ))}
  </div>
);
