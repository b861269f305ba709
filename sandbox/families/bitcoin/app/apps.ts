import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { isVersionAtLeast } from '#device/kit/app-version-check.ts'
import type { AppRun, DeviceApp } from '../../../device/device-app.ts'
import { chainCurrencyIds, getChainRules } from '../chain/chain-rules.ts'
import { requireData } from './bitcoin-app.ts'
import { findAddress } from './find-address.ts'
import { runLegacyProtocol } from './legacy/legacy-protocol.ts'
import { accountKinds, getOwnScript } from './own-keys.ts'
import { runPolicyProtocol } from './policy/policy-protocol.ts'

const HARDENED = 0x80000000

/** The first versions that speak the policy protocol, and no other one. All other apps never do. */
const policyVersions: Record<string, string> = {
  Bitcoin: '2.1.0',
  'Bitcoin Test': '2.1.0',
  Qtum: '3.0.0',
}

/** Those of the test networks share an app, and Zcash's knows more. There are no chains for the last ones. */
const currencyIds = [...chainCurrencyIds, 'komodo', 'zencash'].filter(
  id => !['bitcoin_regtest', 'zcash'].includes(id),
)

export const apps: DeviceApp[] = currencyIds.map(createApp)

export function createApp(currencyId: string): DeviceApp {
  const currency = getCryptoCurrencyById(currencyId)
  const { managerAppName: name } = currency
  const policyVersion = policyVersions[name]
  return {
    name,
    version: policyVersion ?? '2.1.0',
    currencyId,
    async addressAt(path) {
      const rules = getChainRules(currencyId)
      const kind = accountKinds.find(({ purpose }) => purpose === (path[0] ?? 0) - HARDENED)
      requireData(kind)
      return findAddress(await getOwnScript(path, kind.mode, rules), rules.codec)
    },
    open({ confirm, version }) {
      const app = { currency, rules: getChainRules(currencyId), confirm }
      const hasPolicies = policyVersion && isVersionAtLeast(version, policyVersion)
      return refuseUnreadable(hasPolicies ? runPolicyProtocol(app) : runLegacyProtocol(app))
    },
  }
}

function refuseUnreadable(run: AppRun): AppRun {
  return async apdu => {
    try {
      return await run(apdu)
    } catch (error) {
      requireData(!isErrorNamed(error, 'InvalidTransactionBytes'))
      throw error
    }
  }
}
