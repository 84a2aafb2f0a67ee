import { Refused } from '../data/reply';
import { makeRequestCrm } from '../data/request';
import { text } from '../localization/text';
import { logout } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { type SessionSettings, settings } from '../shell/settings';
import { wait } from '../shell/wait';
import { hasUserLock, saveSettings, saveUserSettings } from './settings-store';

/** The members of the reply that are kept under their own name, just as they came. */
const members = [
  'CFGLabels',
  'CFGFormat',
  'CustomColumns',
  'CRMCustomSections',
  'UserSettings',
  'UserSecurity',
  'Employee',
  'EmployeeName',
  'DefaultCountry',
  'VersionInfo',
  'TabSettings',
  'MultiCurrencyEnabled',
  'FunctionalCurrencyCode',
] as const satisfies (keyof SessionSettings)[];

type Configuration = Pick<SessionSettings, (typeof members)[number]> & {
  ProductType?: { Pexra?: boolean; Felgan?: boolean; Lumeno?: boolean };
};

/** A record of the back end belongs to an employee; a user who is none can do nothing here. */
async function requireEmployee(): Promise<void> {
  if (settings.Employee) return;
  const told = showMessage({
    text: text('crm.commonfields.messages.CrmNoAssociatedEmployee', settings.UserId),
  });
  await Promise.race([told, wait(4000)]);
  await logout();
}

function takeOver(configuration: Configuration): void {
  for (const member of members) Object.assign(settings, { [member]: configuration[member] });
  const { Pexra, Felgan, Lumeno } = configuration.ProductType ?? {};
  settings.IsPexra = Boolean(Pexra);
  settings.IsFelgan = Boolean(Felgan);
  settings.IsTarvikCRM = Boolean(Lumeno);
}

/** Fetches what the back end is set to: the firm's words, the user's rights, the fields that the firm has added. */
export async function setGlobalSettings(): Promise<void> {
  const title = text('common.login.TarvikOstrel');
  const failed = text('common.login.msg.FailedGlobalSettings');
  try {
    const configuration = await makeRequestCrm<Configuration & { error?: unknown }>(
      'GetCRMConfiguration',
      { sessionID: settings.sessionID },
      text('common.msg.LoadingConfigCRM'),
    );
    if ('error' in configuration) await showMessage({ title, text: failed });
    else takeOver(configuration);
  } catch (failure) {
    if (!(failure instanceof Refused)) throw failure;
    const told = showMessage({ title, text: failure.message || failed });
    if (!failure.message.includes('CRM is not installed')) return;
    await Promise.race([told, wait(3000)]);
    await logout();
  }
  await saveSettings();
  if (hasUserLock()) await saveUserSettings();
  await requireEmployee();
}
