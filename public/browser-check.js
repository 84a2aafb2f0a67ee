// biome-ignore-all lint: browsers that are too old for the app must be able to run this.

function AgentTester() {
  this.agent = navigator.userAgent;
  this.isIESupported = false;
}

AgentTester.prototype.setIESupport = function (isSupported) {
  this.isIESupported = isSupported;
};

var request =
  ' If you feel you have received this message erroneously, please contact customer support and provide them with' +
  ' this information: \n';
var unsupported =
  'The browser detected is not a supported browser for this product. Only webkit based browsers are supported such as' +
  ' Safari, Chrome, IE 10 (for some products) and above.';
var oldIos = 'The Apple iOS version detected is not supported. Only Apple iOS 10 and above is supported.';
var oldAndroid = 'The Android version detected is not supported. Only Android 4.0 and above is supported.';

AgentTester.prototype.warn = function (message) {
  alert(message + request + this.agent);
  return false;
};

AgentTester.prototype.leave = function () {
  this.warn(unsupported);
  window.location.replace('about:blank');
  return false;
};

/** True when the browser can run the app. When not, the user has read why. */
AgentTester.prototype.testCompatible = function () {
  var agent = this.agent;
  var isWebkit = agent.indexOf('AppleWebKit') >= 0;
  var trident = agent.indexOf('Trident');
  if (!isWebkit && (trident < 0 || !this.isIESupported)) return this.leave();

  if (/iPhone|iPod|iPad/i.test(agent)) {
    var ios = /OS (\d+)_\d+/.exec(agent);
    if (!ios || Number(ios[1]) >= 10) return true;
    return this.warn(oldIos);
  }
  var android = agent.indexOf('Android');
  if (android >= 0) {
    if (!(parseFloat(agent.slice(android + 8)) < 4)) return true;
    return this.warn(oldAndroid);
  }
  // One digit right behind the engine's name: 6 came with Internet Explorer 10.
  if (!isWebkit && !(Number(agent.charAt(trident + 8)) >= 6)) return this.leave();
  return true;
};

var agenttester = new AgentTester();
agenttester.setIESupport(true);
// Without these the app would never appear, whatever the browser's name.
if (agenttester.testCompatible() && !(Array.prototype.at && window.HTMLDialogElement)) {
  agenttester.warn(unsupported);
}

// The line may be weak, or the page older than its gateway's files.
window.addEventListener(
  'error',
  function (event) {
    if (event.target.tagName === 'SCRIPT' && confirm('The app could not be loaded. Reload now?')) {
      window.location.reload();
    }
  },
  true,
);
