import { useSignal } from '@preact/signals';
import { EllipsisVertical } from 'lucide-preact';
import { begin } from '../shell/load-mask';
import { Button } from './button';
import { Modal } from './modal';

interface MenuGroup {
  /** Absent where the entries say enough. */
  header?: string;
  entries: readonly { item: string; text: string; onClick: () => void }[];
}

/** What else can be done from a screen, in a menu below its button. Without entries there is no button. */
export function MenuButton({ item, label, groups }: { item: string; label: string; groups: MenuGroup[] }) {
  const isOpen = useSignal(false);
  const close = () => (isOpen.value = false);
  const shown = groups.filter(({ entries }) => entries.length > 0);
  if (shown.length === 0) return null;
  return (
    <>
      <Button item={item} look="icon" label={label} onClick={() => (isOpen.value = true)}>
        <EllipsisVertical />
      </Button>
      {isOpen.value && (
        <Modal view="menu" class="menu" title={label} cancel={close} isLight>
          {shown.map(({ header, entries }, i) => (
            <section key={i}>
              {header && <h2>{header}</h2>}
              {entries.map(entry => (
                <button
                  key={entry.item}
                  type="button"
                  data-item={entry.item}
                  onClick={() => {
                    close();
                    begin(entry.onClick);
                  }}
                >
                  {entry.text}
                </button>
              ))}
            </section>
          ))}
        </Modal>
      )}
    </>
  );
}
