import {
  type AppRequest,
  getAddressVerificationTarget,
  getRequestCurrencyName,
  inferCommandParams,
} from '../connect-app/app-request.ts'
import type { DeviceFlow } from '../connect-app/deprecation.ts'
import type { DeviceInitializationInput } from './ensure-app-ready.ts'

type Options = {
  appRequest: AppRequest
  /** Then any device will do, not only the one that has the account. */
  skipWrongDeviceCheck?: boolean
  /** In place of the one that the request names. */
  currencyName?: string
  /** What the user is about to do; devices may have lost it. */
  flow?: DeviceFlow
}

/** What an intent needs ready on the device, from the app, currency or account that it is about. */
export async function buildDeviceInitializationInput({
  appRequest,
  skipWrongDeviceCheck = false,
  currencyName = getRequestCurrencyName(appRequest),
  flow,
}: Options): Promise<DeviceInitializationInput> {
  const { appName, dependencies, requireLatestFirmware, requiresDerivation } =
    await inferCommandParams(appRequest)
  const { account } = appRequest
  return {
    appName,
    dependencies,
    requireLatestFirmware,
    requiresDerivation,
    expectedAccount:
      account && !skipWrongDeviceCheck ? getAddressVerificationTarget(account) : undefined,
    deprecation: flow && currencyName ? { flow, currencyName } : undefined,
  }
}
