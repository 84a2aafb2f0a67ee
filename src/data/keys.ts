import { isGatewayAtLeast } from '../shell/feature-gates';
import { settings } from '../shell/settings';

const longestKey = 32;
const issued = new Set<string>();

/** Directory accounts are mail addresses. Their domain would only take the room of the time. */
function getUserPart(): string {
  const { UserId = '', CanUseWaad, useIntegratedSecurity } = settings;
  return CanUseWaad && useIntegratedSecurity && isGatewayAtLeast('1.7.2') ? UserId.split('@')[0]! : UserId;
}

/**
 * A key for a record that is made here: the user's id and the time. The back end knows keys of this form, with the
 * month counted from 0 and the weekday in place of the day. No key comes twice in a run.
 */
export function createGuid(): string {
  for (let moment = Date.now(); ; moment++) {
    const now = new Date(moment);
    const time = [
      now.getUTCFullYear(),
      now.getUTCMonth(),
      now.getUTCDay(),
      now.getUTCHours(),
      now.getUTCMinutes(),
      now.getUTCSeconds(),
      now.getUTCMilliseconds(),
    ].join('');
    const key = getUserPart().slice(0, longestKey - time.length) + time;
    if (!issued.has(key)) {
      issued.add(key);
      return key;
    }
  }
}
