import { useSignal } from '@preact/signals';
import installation from '../../installation.json';
import { Button } from '../controls/button';
import { ToggleField } from '../controls/fields';
import { Logo } from '../controls/logo';
import { text } from '../localization/text';
import { isNativeAndroid, isNativeIos, isTrackingAskedBySystem } from '../shell/device';
import { openLinkInNewWindow } from '../shell/link';
import { coreSettings } from '../shell/settings';
import { ask } from '../shell/viewport';
import { saveSettings } from './settings-store';

const productName = 'Tarvik Quiva CRM';

function LegalText() {
  if (isNativeIos()) return text('tarvik.terms.AcceptTextIOS');
  if (!isNativeAndroid()) return text('tarvik.terms.AcceptText');
  const { supportEmail } = installation;
  const [before, after] = text('tarvik.terms.AcceptTextAndroid').split('{0}');
  return (
    <>
      {before}
      <a href={`mailto:${supportEmail}`}>{supportEmail}</a>
      {after}
    </>
  );
}

function UsageTracking({ answer }: { answer: (isAllowed: boolean) => void }) {
  const isAllowed = useSignal(true);
  return (
    <div class="terms">
      <h1>{text('tarvik.terms.UsageStatisticsTracking')}</h1>
      <p>{text('tarvik.terms.UsageTrackingText')}</p>
      <fieldset>
        <ToggleField
          name="allowtracking"
          item="allowtracking"
          label={text('tarvik.terms.UsageTrackingEnabled')}
          value={isAllowed}
        />
      </fieldset>
      <Button item="continue" look="action" onClick={() => answer(isAllowed.value)}>
        {text('tarvik.terms.AcceptTerms')}
      </Button>
    </div>
  );
}

/** Leads through the welcome, the terms of use and the question for usage tracking. What was said stays said. */
export async function acceptTerms(): Promise<void> {
  await ask('startuppanel', next => (
    <div class="terms welcome">
      <Logo />
      <p>{text('tarvik.terms.Welcome', productName)}</p>
      <Button item="useService" look="action" onClick={next}>
        {text('tarvik.terms.UseService')}
      </Button>
    </div>
  ));
  await ask(
    'termsandusepanel',
    accept => (
      <div class="terms">
        <h1>{text('tarvik.terms.UseService')}</h1>
        <p>
          <LegalText />
        </p>
        <Button item="contracts" look="link" onClick={() => openLinkInNewWindow(installation.contractsUrl)}>
          {new URL(installation.contractsUrl).host}
        </Button>
        <Button item="acceptTerms" look="action" onClick={accept}>
          {text('tarvik.terms.AcceptTerms')}
        </Button>
      </div>
    ),
    'slideLeft',
  );
  coreSettings.acceptedTerms = true;
  coreSettings.googleAnalytics =
    !isTrackingAskedBySystem() &&
    (await ask<boolean>('usagetrackingpanel', answer => <UsageTracking answer={answer} />, 'slideLeft'));
  await saveSettings();
}
