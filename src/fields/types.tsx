import { useSignal } from '@preact/signals';
import { ExternalLink, type LucideIcon, Mail, Phone } from 'lucide-preact';
import type { ComponentChild } from 'preact';
import { useRef } from 'preact/hooks';
import { DateField } from '../controls/date-field';
import { TextField, ToggleField } from '../controls/fields';
import { NumberField, refuseNumber, showNumber } from '../controls/number-field';
import { readDay, toCustomDay, toDayText } from '../data/dates';
import { toPlainLine } from '../data/notes';
import { formatDate } from '../localization/dates';
import { largestAmount, readNumber, readTyped } from '../localization/numbers';
import { cut, text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { hasUrl, isLink } from './checks';
import { getMailLink, getPhoneLink } from './detail-line';
import { DropDownField, DropDownText } from './drop-down';
import { type DesignedField, type Editing, type OwnType, propsOf } from './field';
import { FoundText, LookUpField } from './look-up-field';
import { getLookUp } from './look-up-types';
import { editNotes } from './notes-editor';
import { drawPicked } from './picked';

/** How the values of a type read, and how they are edited. */
interface FieldType {
  show: (value: string, field: DesignedField) => ComponentChild;
  /** What a tap on the line opens, for values that are longer than a line. */
  open?: (value: string, field: DesignedField) => void;
  /** Where a tap on the line leads outside of the app, if its value leads anywhere. */
  link?: { icon: LucideIcon; to: (value: string) => string };
  /** Without it nobody can change such a field here. */
  edit?: (editing: Editing) => ComponentChild;
  /** Whether an emptied field holds nothing at all, since no text would fit its column. */
  isNullable?: boolean;
}

const tell = (message: string) => void showMessage({ title: text('common.Error'), text: message });

/** Words are spelled as the phone thinks they should be; names of fields at sign-in are not. */
const writing = { autocapitalize: 'sentences', autoCorrect: 'on', spellcheck: true } as const;

// Called as a function, it costs a form no component for each of its many plain fields.
const editText = ({ value, field }: Editing) =>
  TextField({ ...propsOf(field), maxLength: field.maxLength ?? 255, value, ...writing });

const plain: FieldType = { show: value => value, edit: editText };

function UrlField({ value, field }: Editing) {
  const stored = useRef(value.peek());
  const check = () => {
    const address = value.peek();
    if (!address || address === stored.current || hasUrl(address)) return;
    value.value = '';
    tell('URL is not valid');
  };
  return <TextField {...propsOf(field)} maxLength={255} type="url" value={value} onLeave={check} />;
}

export function SwitchField(props: Editing & { onChange?: (isOn: boolean) => void }) {
  const { value, field, onChange } = props;
  const isOn = useSignal(isYes(value.peek()));
  const change = () => {
    value.value = isOn.value ? 'Y' : 'N';
    onChange?.(isOn.value);
  };
  return <ToggleField {...propsOf(field)} value={isOn} onChange={change} />;
}

const isYes = (value: string) => value === 'Y' || value === '1';

export function DayField({ value, field, onPick }: Editing & { onPick?: () => void }) {
  const stored = readDay(value.peek());
  const day = useSignal(stored ? toDayText(stored) : '');
  return (
    <DateField
      {...propsOf(field)}
      value={day}
      onChange={picked => {
        value.value = picked && toCustomDay(picked);
        onPick?.();
        // The day may not have been one that goes with the others.
        if (!value.peek()) day.value = '';
      }}
    />
  );
}

/** Of plain numbers the firm says how many decimals they have; amounts have two. */
const decimalsOf = ({ type, column }: DesignedField) =>
  type === 'numeric' ? Number(column?.Decimals ?? 0) || 0 : 2;

/** Back ends keep 14 digits of this type. */
const largestOf = ({ type }: DesignedField) =>
  type === 'specificCurrency' ? 99_999_999_999_999 : largestAmount;

function AmountField({ value, field }: Editing) {
  const { MinValue, MaxValue } = field.column ?? {};
  const [min, max] = [MinValue, MaxValue].map(limit => readNumber(String(limit ?? '')));
  const decimals = decimalsOf(field);
  const wasNegative = useRef((readNumber(value.peek()) ?? 0) < 0).current;
  const least = min ?? (wasNegative ? -Infinity : 0);
  const read = (typed: string) => {
    // Nothing, or a sign alone, is zero.
    const amount = /^[-.,]?$/.test(typed) ? 0 : readTyped(typed, decimals);
    if (amount === undefined || Math.abs(amount) > largestOf(field)) {
      return refuseNumber(typed, decimals, largestOf(field));
    }
    const title = text('common.Error');
    if (amount < least) return { title, text: `Minimum Value is ${MinValue || 0}` };
    // The back end's own screens write it with two blanks.
    if (amount > (max ?? Infinity)) return { title, text: `Maximum  Value is ${MaxValue}` };
    return amount.toFixed(decimals);
  };
  return (
    <NumberField
      {...propsOf(field)}
      value={value}
      decimals={decimals}
      canBeNegative={least < 0}
      read={read}
    />
  );
}

const amount: FieldType = {
  show: (value, field) => showNumber(value, decimalsOf(field)),
  edit: editing => <AmountField {...editing} />,
  isNullable: true,
};

const longestPreview = 29;
const preview = (html: string) => cut(toPlainLine(html), longestPreview);

export function MemoField(editing: Editing & { title?: string }) {
  const { value, field, draft, title = field.caption } = editing;
  const edit = async () => {
    await draft.renew(field.name);
    return editNotes({ title, html: value.value, isEditable: () => true }, html => {
      value.value = html;
      return true;
    });
  };
  return drawPicked(editing, edit, (field.show ?? preview)(value.value, field));
}

const lookUp: FieldType = {
  show: (value, field) => <FoundText key={value} value={value} field={field} />,
  edit: editing => <LookUpField {...editing} />,
};

/** By name; those that firms can choose for their own fields have the names that the back end gives them. */
const types = new Map<string, FieldType>(
  Object.entries({
    string: plain,
    character: plain,
    name: {
      show: value => value,
      // Each word has its capital, and no phone knows better how it's spelled.
      edit: ({ value, field }) => TextField({ ...propsOf(field), value, autocapitalize: 'words' }),
    },
    phone: {
      show: value => value,
      link: { icon: Phone, to: getPhoneLink },
      edit: ({ value, field }) => TextField({ ...propsOf(field), type: 'tel', value }),
    },
    email: {
      // An address that is too long for its line goes on after the "@".
      show: value => value.split('@').flatMap((part, i) => (i > 0 ? ['@', <wbr key={i} />, part] : [part])),
      link: { icon: Mail, to: getMailLink },
      // Not the browser's own type for it, which rewrites what is typed.
      edit: ({ value, field }) => TextField({ ...propsOf(field), inputMode: 'email', value }),
    },
    url: {
      show: value => value,
      link: { icon: ExternalLink, to: value => (isLink(value) ? value : '') },
      edit: editing => <UrlField {...editing} />,
    },
    numeric: amount,
    currency: amount,
    specificCurrency: amount,
    checkbox: {
      show: value => text(isYes(value) ? 'tarvik.common.YES' : 'tarvik.common.NO'),
      edit: editing => <SwitchField {...editing} />,
    },
    date: {
      show: value => formatDate(readDay(value)),
      edit: editing => <DayField {...editing} />,
      isNullable: true,
    },
    dropdown: {
      show: (value, field) => <DropDownText value={value} field={field} />,
      edit: editing => <DropDownField {...editing} />,
    },
    memo: {
      show: preview,
      open: (html, { caption: title }) => void editNotes({ title, html, isEditable: () => false }),
      edit: editing => <MemoField {...editing} />,
    },
  } satisfies Record<OwnType, FieldType> & Record<string, FieldType>),
);

/** What nobody has heard of reads as it was written, and stays so. */
const unknown: FieldType = { show: value => value };

export const getFieldType = (type: string): FieldType =>
  types.get(type) ?? (getLookUp(type) ? lookUp : unknown);
