import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

/**
 * Makes the project of a phone, and sets it up. From then on the project is its people's: they may change whatever they
 * like, and all that comes later is the new build.
 */
const phone = process.argv[2] === 'ios' ? 'ios' : 'android';

/** Links such as `quivacrm://open?serverurl=https://crm.example.com` open the app. */
const linkScheme = 'quivacrm';

/** A tool that fails has said why itself. */
function run(/** @type {string} */ command) {
  const { status } = spawnSync(`npx --yes --package ${command}`, { shell: true, stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
}

/**
 * Puts a text in its place in a file of the new project.
 * @param {string} file
 * @param {RegExp} place
 * @param {string} text
 */
function set(file, place, text) {
  const content = readFileSync(file, 'utf8');
  if (place.test(content)) writeFileSync(file, content.replace(place, text));
  else console.error(`${file} isn't as expected. Please add this by hand:\n${text}`);
}

function setUpAndroid() {
  // The browser in which users sign in to their firm's directory needs Android 8.
  set('android/variables.gradle', /minSdkVersion = \d+/, 'minSdkVersion = 26');
  const links = `<intent-filter>
      <action android:name="android.intent.action.VIEW" />
      <category android:name="android.intent.category.DEFAULT" />
      <category android:name="android.intent.category.BROWSABLE" />
      <data android:scheme="${linkScheme}" />
    </intent-filter>
    `;
  set('android/app/src/main/AndroidManifest.xml', /(?=<\/activity>)/, links);
}

function setUpIos() {
  const settings = {
    CFBundleURLTypes: `<array><dict><key>CFBundleURLSchemes</key><array><string>${linkScheme}</string></array></dict></array>`,
    // Older gateways may speak plain http. For Android, capacitor.config.json says so.
    NSAppTransportSecurity: '<dict><key>NSAllowsArbitraryLoads</key><true/></dict>',
  };
  for (const [key, value] of Object.entries(settings))
    set('ios/App/App/Info.plist', /(?=<\/dict>\s*<\/plist>)/, `\t<key>${key}</key>\n\t${value}\n`);
}

if (existsSync(phone)) {
  run(`@capacitor/cli@8 cap sync ${phone}`);
} else {
  // Half a project would be taken for a whole one next time. Ctrl+C ends the tool, and with it this program.
  process.on('SIGINT', () => {});
  process.on('exit', code => code !== 0 && rmSync(phone, { recursive: true, force: true }));
  run(`@capacitor/cli@8 cap add ${phone}`);
  if (phone === 'ios') setUpIos();
  else setUpAndroid();
  run(
    `@capacitor/assets@4 capacitor-assets generate --${phone} --assetPath src/resources/icons --iconBackgroundColor "#0a6c74" --splashBackgroundColorDark "#ffffff"`,
  );
}
