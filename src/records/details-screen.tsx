import { useSignal } from '@preact/signals';
import { SquarePen } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { useEffect, useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { BackButton, TitleBar } from '../controls/title-bar';
import type { CustomArea, CustomRow } from '../data/kinds/custom-rows';
import { mayEdit } from '../data/rights';
import { CustomLines, getCustomSections } from '../fields/custom-fields';
import { text } from '../localization/text';
import type { Area } from '../shell/settings';
import { RecordTabs, type Tab } from './record-tabs';

interface DetailsProps {
  area: CustomArea;
  title: string;
  customRow: CustomRow | undefined;
  back: () => void;
  /** Absent where the record can't be changed. */
  onEdit?: () => void;
  /** What else the title bar offers. */
  menu?: ComponentChildren;
  children: ComponentChildren;
}

/** Whether the user may change a record. Until the server has said yes, the answer is no. */
export function useMayEdit(area: Area, id: string | null) {
  const answer = useSignal(false);
  useEffect(() => {
    void mayEdit(area, id).then(yes => (answer.value = yes));
  }, [id]);
  return answer.value;
}

/** A record to be read: its own lines, and behind a second tab the fields that the firm has added. */
export function DetailsScreen(props: DetailsProps) {
  const { area, title, customRow, back, onEdit, menu, children } = props;
  const tab = useSignal<Tab>('details');
  const sections = useMemo(() => getCustomSections(area), [area]);
  return (
    <>
      <TitleBar title={title} left={<BackButton item="backButton" onClick={back} />} right={menu} />
      <RecordTabs area={area} tab={tab} />
      <div class="form" hidden={tab.value !== 'details'}>
        {children}
      </div>
      {tab.value === 'misc' && (
        <div class="form">
          <CustomLines sections={sections} row={customRow} />
        </div>
      )}
      {onEdit && (
        <footer class="action-bar">
          <Button item="edit" look="icon" label={text('common.Edit')} onClick={onEdit}>
            <SquarePen />
          </Button>
        </footer>
      )}
    </>
  );
}
