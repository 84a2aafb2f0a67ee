/*
 * Gathers facts about the device, the app and the servers, shows them on a screen and puts the
 * same facts into a mail. getDeviceInformation is the one source: it builds rows of item, label
 * and value, which About draws as fields and getInformationMail turns into lines of text. The rows
 * aren't kept, so the mail is built from the values at the time of the tap.
 */
import { Button } from '../controls/button';
import { ReadOnlyField } from '../controls/line-fields';
import { Markup } from '../controls/markup';
import { BackButton, TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { getOsVersion, isIpadOS, isNative } from '../shell/device';
import { encodeForLink, openLinkInNewWindow } from '../shell/link';
import { settings } from '../shell/settings';
import { appVersion, getServerVersion } from '../shell/versions';
import { visit } from '../shell/visit';
import { isGatewayOld } from '../signin/compatibility';
import { hasPasscodeWarning } from '../signin/passcode';

/** What the back end's product is called. */
const productLine = 'Ostrel';

function getDeviceType(): string {
  const { userAgent } = navigator;
  // Tablets have to be tested first, since the next pattern takes any Android. The lookahead tells
  // them apart: "Android 13 ... Mobile Safari" fails here and becomes a phone below, while an
  // Android without "Mobile" behind it is a tablet.
  if (isIpadOS() || /iPad|Android(?!.*Mobile)/.test(userAgent)) return 'Tablet';
  return /iPhone|iPod|Android|Windows Phone/.test(userAgent) ? 'Phone' : 'Desktop';
}

/** The names that browsers give a system, each with its version behind it, and what people call it. */
const systems: readonly (readonly [pattern: RegExp, name: string])[] = [
  [/Windows Phone(?: OS)? ([\d.]+)/, 'Windows Phone'],
  [/(?:iPhone|CPU) OS ([\d_]+)/, 'iOS'],
  [/Android ([\d.]+)/, 'Android'],
  [/Windows NT ([\d.]+)/, 'Windows'],
  [/Mac OS X ([\d_]+)/, 'MacOS'],
  [/Linux()/, 'Linux'],
];

function getOperatingSystem(): string {
  const { userAgent } = navigator;
  // The first match wins, so the order of the systems counts: an iPhone also says "like Mac OS X",
  // and Android also says "Linux".
  const [pattern, name] = systems.find(([known]) => known.test(userAgent)) ?? [];
  // What the phone itself has told goes before the user agent, where "iPhone OS 17_4" gives
  // "17.4". Linux captures an empty version, and the trim below removes the space that this
  // leaves.
  const version = getOsVersion() || pattern?.exec(userAgent)?.[1]?.replaceAll('_', '.') || '';
  return `${isIpadOS() ? 'iPadOS' : (name ?? '')} ${version}`.trim();
}

const withoutBuild = (version: string) => version.split('.').slice(0, 3).join('.');

/** What a support desk asks for, as the screen shows it and the mail tells it. */
function getDeviceInformation() {
  const { SoftwareVersion = '', OstrelServicesVersion = '' } = settings.VersionInfo ?? {};
  // A final dot has to go before the version is cut: "1.7." would split into three parts and keep
  // its dot.
  const server = getServerVersion().replace(/\.$/, '');
  const app = withoutBuild(appVersion);
  // The item is also the key of the drawn field, so it must differ from row to row.
  return [
    ['devicetype', text('tarvik.about.DeviceType'), getDeviceType()],
    ['operatingsystem', text('tarvik.about.OperatingSystem'), getOperatingSystem()],
    ['useragent', text('tarvik.about.UserAgent'), navigator.userAgent],
    isNative()
      ? ['appversion', text('tarvik.about.AppVersion'), app]
      : ['webappversion', text('tarvik.about.WebAppVersion'), app],
    ['quivaserverversion', text('tarvik.about.QuivaServerVersion'), withoutBuild(server)],
    ['webserviceversion', text('tarvik.about.WebServiceVersion'), OstrelServicesVersion],
    ['coresystemversion', productLine, SoftwareVersion],
    ['quivaserverversionbuild', text('tarvik.about.QuivaServerVersionBuild'), server],
    ...(isNative()
      ? [['nativeappbuild', text('tarvik.about.NativeAppVersionBuild'), appVersion] as const]
      : []),
    ['webappversionbuild', text('tarvik.about.WebAppVersionBuild'), appVersion],
  ] as const;
}

/** A mail to whom it may concern, with all of it. */
function getInformationMail(): string {
  const lines = getDeviceInformation().map(([, label, value]) => `${label}: ${value}\r\n`);
  const subject = encodeForLink(text('tarvik.about.DeviceInformation'));
  // Subject and body are encoded each by itself, because a bare "&" in a label or value would end
  // the body early.
  return `mailto:?subject=${subject}&body=${encodeForLink(lines.join(''))}`;
}

const About = ({ close }: { close: () => void }) => (
  <>
    <TitleBar
      title={text('tarvik.settings.About')}
      left={<BackButton item="closeAbout" onClick={close} />}
      right={
        <Button item="mailInfo" onClick={() => openLinkInNewWindow(getInformationMail())}>
          {text('tarvik.about.EmailInfo')}
        </Button>
      }
    />
    <div class="form">
      {hasPasscodeWarning() && <p data-item="warningText">{text('common.login.warnLockScreen')}</p>}
      <fieldset>
        {getDeviceInformation().map(([item, label, value]) => (
          <ReadOnlyField key={item} item={item} label={label}>
            {value}
          </ReadOnlyField>
        ))}
      </fieldset>
      {isGatewayOld() && (
        <div data-item="incompatiblemessage">
          <Markup html={text('tarvik.versionmanager.IncompatibleMessage')} />
        </div>
      )}
    </div>
  </>
);

export const showAbout = () => visit('aboutdialog', close => <About close={close} />);
