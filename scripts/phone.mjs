import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';

/** Makes the project of a phone, or brings the new build into it. Run again, it changes nothing else. */
const phone = process.argv[2] === 'ios' ? 'ios' : 'android';

/** Links such as `quivacrm://open?serverurl=https://crm.example.com` open the app. */
const linkScheme = 'quivacrm';

/** A tool that fails has said why itself. */
function run(/** @type {string} */ command) {
  const { status } = spawnSync(`npx --yes --package ${command}`, { shell: true, stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
}

/**
 * Puts a text in its place in a file of the project, unless what it is about is there already.
 * @param {string} file
 * @param {string} mark
 * @param {RegExp} place
 * @param {string} text
 */
function set(file, mark, place, text) {
  const content = readFileSync(file, 'utf8');
  if (content.includes(mark)) return;
  if (!place.test(content)) {
    console.error(`${file} isn't as expected. Please add this by hand:\n${text}`);
    process.exit(1);
  }
  writeFileSync(file, content.replace(place, text));
}

function setUpAndroid() {
  // The browser in which users sign in to their firm's directory needs Android 8.
  set('android/variables.gradle', 'minSdkVersion = 26', /minSdkVersion = \d+/, 'minSdkVersion = 26');
  const links = `<intent-filter>
      <action android:name="android.intent.action.VIEW" />
      <category android:name="android.intent.category.DEFAULT" />
      <category android:name="android.intent.category.BROWSABLE" />
      <data android:scheme="${linkScheme}" />
    </intent-filter>
    `;
  set('android/app/src/main/AndroidManifest.xml', `"${linkScheme}"`, /(?=<\/activity>)/, links);
}

function setUpIos() {
  const settings = {
    CFBundleURLTypes: `<array><dict><key>CFBundleURLSchemes</key><array><string>${linkScheme}</string></array></dict></array>`,
    // Older gateways may speak plain http. For Android, capacitor.config.json says so.
    NSAppTransportSecurity: '<dict><key>NSAllowsArbitraryLoads</key><true/></dict>',
  };
  for (const [key, value] of Object.entries(settings))
    set('ios/App/App/Info.plist', key, /(?=<\/dict>\s*<\/plist>)/, `\t<key>${key}</key>\n\t${value}\n`);
}

run(`@capacitor/cli@8 cap ${existsSync(phone) ? 'sync' : 'add'} ${phone}`);
if (phone === 'ios') setUpIos();
else setUpAndroid();
run(
  `@capacitor/assets@4 capacitor-assets generate --${phone} --assetPath src/resources/icons --iconBackgroundColor "#0a6c74" --splashBackgroundColorDark "#ffffff"`,
);
