/*
 * Draws the settings screen, where changes take effect at once and there is no button to save
 * them. Each field is bound to a signal that is filled from the stored settings at every drawing;
 * a change goes the other way, into the settings object first and then to the store. The name
 * order belongs to the user settings and usage tracking to the core settings, and each has its own
 * save function. The remaining entries lead to other screens or end the run.
 */
import { useSignal } from '@preact/signals';
import installation from '../../installation.json';
import { Button } from '../controls/button';
import { SelectField, ToggleField } from '../controls/fields';
import { ChevronField, ReadOnlyField } from '../controls/line-fields';
import { SlidingMenuButton } from '../controls/sliding-menu-button';
import { TitleBar } from '../controls/title-bar';
import { getElementCaption } from '../localization/designer';
import { text } from '../localization/text';
import { isTrackingAskedBySystem, logout } from '../shell/device';
import { openLinkInNewWindow } from '../shell/link';
import { coreSettings, settings } from '../shell/settings';
import type { Screen } from '../shell/viewport';
import { forgetInstallation } from '../signin/forget-user';
import { saveSettings, saveUserSettings } from '../signin/settings-store';
import { showAbout } from './about';
import { openPinChange } from './change-pin';
import { openHelp } from './help';

/** The two orders of a name, in the firm's own words for its parts. */
function getNameOrders() {
  const first = getElementCaption('Contacts', 'lblFirst', 'crm.contacts.settings.First');
  const last = getElementCaption('Contacts', 'lblLast', 'crm.contacts.settings.Last');
  // The values are the stored numbers as strings, as the select field compares them: 1 puts the
  // first name in front, 2 the last name.
  return [
    { value: '1', text: `${first}, ${last}` },
    { value: '2', text: `${last}, ${first}` },
  ];
}

async function forgetMe(): Promise<void> {
  // Has to be finished before the logout, which loads the page anew and never returns. If
  // forgetting fails, the error leaves here and the user stays logged in.
  await forgetInstallation();
  await logout(true);
}

function Settings() {
  // The starting values of both signals are never seen, since they are overwritten below in the
  // same drawing. The signals themselves last from one drawing to the next, so the fields keep
  // hold of the same ones.
  const sortName = useSignal('');
  const isTracked = useSignal(false);
  // Another tab can change them, which draws this anew.
  sortName.value = String(settings.SortName ?? 1);
  // A setting that was never made counts as not allowed.
  isTracked.value = Boolean(coreSettings.googleAnalytics);
  return (
    <>
      <TitleBar title={text('common.settings.Settings')} left={<SlidingMenuButton />} />
      <div class="form">
        <fieldset>
          <SelectField
            name="status"
            item="displayBy"
            label={text('common.settings.DisplayBy')}
            value={sortName}
            options={getNameOrders()}
            onChange={order => {
              // Back to a number, the form in which the setting is kept: "2" becomes 2, and the
              // next drawing turns it into "2" again. It must be set before the save below, which
              // is given no value of its own.
              settings.SortName = Number(order);
              void saveUserSettings();
            }}
          />
        </fieldset>
        <fieldset>
          <ReadOnlyField item="loggedUser" label={text('common.settings.LoggedUser')}>
            {settings.UserId ?? ''}
          </ReadOnlyField>
          <ReadOnlyField item="database" label={text('common.settings.Database')}>
            {settings.DatabasePicked ?? ''}
          </ReadOnlyField>
          {!isTrackingAskedBySystem() && (
            <ToggleField
              name="usage_tracking"
              item="usageTracking"
              label={text('tarvik.settings.UsageTracking')}
              value={isTracked}
              onChange={isAllowed => {
                // This switch exists only where the system doesn't ask for consent itself, so
                // elsewhere the setting isn't changed from here.
                coreSettings.googleAnalytics = isAllowed;
                void saveSettings();
              }}
            />
          )}
        </fieldset>
        <fieldset class="links">
          <ChevronField item="help" label="Help" onClick={openHelp} />
          <ChevronField
            item="privacyPolicy"
            label={text('tarvik.settings.PrivacyPolicy')}
            onClick={() => openLinkInNewWindow(installation.privacyUrl)}
          />
          <ChevronField item="about" label={text('tarvik.settings.About')} onClick={showAbout} />
        </fieldset>
        <fieldset class="links">
          <ChevronField
            item="changePinButton"
            label={text('common.settings.ChangePin')}
            onClick={openPinChange}
          />
        </fieldset>
        <Button item="settingsLogout" onClick={() => logout(true)}>
          {text('common.settings.LogOut')}
        </Button>
        <Button item="settingsForgetme" look="decline" onClick={forgetMe}>
          {text('common.settings.ForgetMe')}
        </Button>
      </div>
    </>
  );
}

/**
 * The view's name isn't among the screens without work in the back button's list, so a press on an
 * Android phone asks here before it leaves the app.
 */
export const settingsScreen: Screen = { view: 'settingspanel', draw: () => <Settings /> };
