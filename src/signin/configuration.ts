import { offerAgain } from '../data/failures';
import { NoAnswer } from '../data/http';
import { Refused } from '../data/reply';
import { callService } from '../data/request';
import { readInSession } from '../data/session';
import { text } from '../localization/text';
import { logout } from '../shell/device';
import { Cancelled, type MaskText } from '../shell/load-mask';
import { showMessage } from '../shell/message-box';
import { type SessionSettings, settings } from '../shell/settings';
import { wait } from '../shell/wait';
import { saveSettings, saveUserSettings } from './settings-store';

type Members = Record<string, unknown>;

const isRecord = (value: unknown): value is Members =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
const isText = (value: unknown) => typeof value === 'string';

const readText = (value: unknown) => (isText(value) ? value : undefined);

/** Texts by name. */
const readTexts = (value: unknown) =>
  isRecord(value)
    ? Object.fromEntries(Object.entries(value).filter(([, member]) => isText(member)))
    : undefined;

/** Rows without a text that names them, or says where they belong, are none. */
const readRows =
  (...names: string[]) =>
  (value: unknown) =>
    Array.isArray(value)
      ? value.filter(row => isRecord(row) && names.every(name => isText(row[name])))
      : undefined;

/**
 * The members of the reply that are kept under their own name, and how each is read. One of another type counts as
 * missing.
 */
const members = {
  CFGLabels: readRows('PlaceHolder', 'LabelValue'),
  CFGFormat: readRows(),
  CustomColumns: readRows('InfoCenterArea', 'Name', 'DataType'),
  CRMCustomSections: readRows('InfoCenterArea', 'SectionName'),
  UserSettings: readRows('Area', 'ElementID'),
  UserSecurity: readTexts,
  Employee: readText,
  EmployeeName: readText,
  DefaultCountry: readText,
  VersionInfo: readTexts,
  TabSettings: readRows('InfoCenterArea', 'TabID'),
  MultiCurrencyEnabled: readText,
  FunctionalCurrencyCode: readText,
} satisfies { [Member in keyof SessionSettings]?: (value: unknown) => unknown };

/** A record of the back end belongs to an employee; a user who is none can do nothing here. */
async function requireEmployee(): Promise<void> {
  if (settings.Employee) return;
  const told = showMessage({
    text: text('crm.commonfields.messages.CrmNoAssociatedEmployee', settings.UserId),
  });
  await Promise.race([told, wait(4000)]);
  await logout();
}

/** Takes over what the reply says. False when it says nothing of the user's rights: nobody could work with that. */
function takeOver(reply: unknown): boolean {
  if (!isRecord(reply) || 'error' in reply || !readTexts(reply.UserSecurity)) return false;
  for (const [member, read] of Object.entries(members)) {
    Object.assign(settings, { [member]: read(reply[member]) });
  }
  const { Pexra, Felgan, Lumeno } = Object(reply.ProductType);
  settings.IsPexra = Boolean(Pexra);
  settings.IsFelgan = Boolean(Felgan);
  settings.IsTarvikCRM = Boolean(Lumeno);
  return true;
}

const request = (maskText: MaskText = text('common.msg.LoadingConfigCRM')) =>
  callService('GetCRMConfiguration', { sessionID: settings.sessionID }, maskText);

/** Asks for the configuration. Answers with why it failed, in words for the user, or with nothing. */
async function readConfiguration(): Promise<string | undefined> {
  const failed = text('common.login.msg.FailedGlobalSettings');
  try {
    return takeOver(await readInSession(request)) ? undefined : failed;
  } catch (failure) {
    if (failure instanceof Refused || failure instanceof NoAnswer) return failure.message || failed;
    throw failure;
  }
}

/**
 * Fetches what the back end is set to: the firm's words, the user's rights, the fields that the firm has added. Who
 * gives up waiting for it works on with what was known before; without anything, the app starts anew.
 */
export async function loadConfiguration(): Promise<void> {
  const title = text('common.login.TarvikOstrel');
  try {
    for (;;) {
      const failed = await readConfiguration();
      if (!failed) break;
      if (failed.includes('CRM is not installed')) {
        await Promise.race([showMessage({ title, text: failed }), wait(3000)]);
        await logout();
      }
      await offerAgain(title, failed);
    }
  } catch (failure) {
    if (failure instanceof Cancelled && settings.IsTarvikCRM === undefined) await logout();
    throw failure;
  }
  await saveSettings();
  await saveUserSettings();
  await requireEmployee();
}

/**
 * Asks once more during the run, which can last for weeks. What is open stays open: without an answer the app works on
 * with what was known before. Who is no employee any more has other rights, but stays the one who has signed in.
 */
export async function refreshConfiguration(): Promise<void> {
  const reply = Object(await request(null).catch(() => undefined));
  const { Employee, EmployeeName } = settings;
  if (!takeOver(readText(reply.Employee) ? reply : { ...reply, Employee, EmployeeName })) return;
  await saveSettings();
  await saveUserSettings();
}
