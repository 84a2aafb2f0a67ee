import type { Signal } from '@preact/signals';
import { leaveField } from '../controls/fields';
import { Segments } from '../controls/segments';
import { readRows } from '../data/back-end';
import type { CustomArea } from '../data/kinds/custom-rows';
import { getCustomTitle } from '../fields/custom-fields';
import { text } from '../localization/text';
import { isGatewayAtLeast } from '../shell/feature-gates';

export type Tab = 'details' | 'misc';

/** Makes sure of the session, before a part of a form opens in which the user would type in vain. */
const checkSession = () => readRows('GetContacts', { filter: 'checksessiontest' }, text('common.Loading'));

/** Leads from a record's own fields to those that the firm has added, and back. Old gateways don't have those. */
export function RecordTabs({ area, tab }: { area: CustomArea; tab: Signal<Tab> }) {
  if (!isGatewayAtLeast('1.1')) return null;
  const choose = async (chosen: string) => {
    leaveField();
    if (chosen === 'misc') await checkSession();
    tab.value = chosen as Tab;
  };
  return (
    <Segments
      segments={[
        { value: 'details', item: 'detailsButton', text: text('crm.commonfields.Details') },
        { value: 'misc', item: 'MiscButton', text: getCustomTitle(area) },
      ]}
      value={tab.value}
      onChoose={choose}
    />
  );
}
