import { signal } from '@preact/signals';
import { Delete } from 'lucide-preact';
import { useLayoutEffect } from 'preact/hooks';

const length = 4;

/** Takes four digits at a time. Between two takings the keys do nothing, so no digit is lost to a screen behind. */
export class PinPad {
  readonly digits = signal('');
  private complete: ((pin: string) => void) | undefined;

  /** Starts with empty boxes, and resolves with the fourth digit. */
  read(): Promise<string> {
    this.digits.value = '';
    return new Promise(resolve => {
      this.complete = resolve;
    });
  }

  press(key: string): void {
    if (!this.complete) return;
    if (key === 'Backspace') this.digits.value = this.digits.value.slice(0, -1);
    else if (/^[0-9]$/.test(key)) this.digits.value += key;
    if (this.digits.value.length === length) {
      this.complete(this.digits.value);
      this.complete = undefined;
    }
  }
}

export function Keypad({ pad }: { pad: PinPad }) {
  useLayoutEffect(() => {
    const press = (event: KeyboardEvent) => pad.press(event.key);
    window.addEventListener('keydown', press);
    return () => window.removeEventListener('keydown', press);
  }, [pad]);

  const count = pad.digits.value.length;
  return (
    <>
      <div class="pin-boxes" role="status" aria-label={`${count} / ${length}`}>
        {Array.from({ length }, (_, i) => (
          <span key={i} class={i < count ? 'filled' : ''} />
        ))}
      </div>
      {/* On a cover the focus would be on the first button, and Return would press that. */}
      <div class="pin-keys" tabIndex={-1} autofocus>
        {['1', '2', '3', '4', '5', '6', '7', '8', '9', '', '0'].map(digit =>
          digit ? (
            <button key={digit} type="button" data-item={digit} onClick={() => pad.press(digit)}>
              {digit}
            </button>
          ) : (
            <span key="blank" />
          ),
        )}
        <button type="button" data-item="_back" aria-label="Backspace" onClick={() => pad.press('Backspace')}>
          <Delete />
        </button>
      </div>
    </>
  );
}
