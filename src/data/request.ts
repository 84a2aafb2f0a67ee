import { type MaskText, showLoadMask } from '../shell/load-mask';
import { coreSettings, settings } from '../shell/settings';
import { compareVersions, getServerVersion } from '../shell/versions';
import { NoAnswer, send } from './http';
import { readReply } from './reply';
import { getServiceUrl, getXmlServiceUrl } from './server-address';

type Parameters = Record<string, unknown>;

/**
 * Wraps the parameters as the gateway at hand wants them. The envelope is built on a copy: callers keep their
 * parameters and may store them, and a Windows password must not end up there.
 */
export function wrapParameters(parameters: Parameters): Parameters {
  const isNewer = compareVersions(getServerVersion(), '1.0.3') > 0;
  const body = { ...parameters };
  if (settings.DomainLogin) body.DomainLogin = settings.DomainLogin;
  if (isNewer) body.ServerUrl = coreSettings.serverUrl || window.location.href;
  return isNewer || body.DomainLogin ? { Ostrel: body } : body;
}

async function request<T>(address: string, parameters: Parameters, signal: AbortSignal): Promise<T> {
  const answer = await send(address, { body: wrapParameters(parameters), signal });
  const data = readReply(answer.text);
  // Only a refusal comes with an error status: what else looks like data then isn't the gateway's.
  if (answer.status >= 400) throw new NoAnswer();
  return data as T;
}

/** Calls a service of the back end while the busy mask covers the screen. */
export const callService = <T>(method: string, parameters: Parameters, maskText: MaskText = '') =>
  showLoadMask(maskText, signal => request<T>(`${getServiceUrl()}?service=${method}`, parameters, signal));

/** The same for the bridge to the back end's older XML services; the one member of the parameters names the service. */
export const callXmlService = <T>(parameters: Parameters, maskText: MaskText = '') =>
  showLoadMask(maskText, signal => request<T>(getXmlServiceUrl(), parameters, signal));
