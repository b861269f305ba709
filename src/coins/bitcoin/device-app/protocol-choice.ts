import { StatusCodes, TransportStatusError } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { getAppAndVersion } from '#device/device-access/os-requests.ts'
import { isVersionAtLeast } from '#device/kit/app-version-check.ts'
import { PolicyTransportClient } from './policy/policy-transport-client.ts'

/** All other currencies have apps of the older protocol only. */
const policyCurrencies = ['bitcoin', 'bitcoin_testnet', 'bitcoin_regtest', 'qtum']

/** By app, the first version that speaks the policy protocol. */
const policyVersions = new Map([
  ['Bitcoin', '2.1.0'],
  ['Bitcoin Test', '2.1.0'],
  ['Bitcoin Recovery', '0.0.0'],
  ['Qtum', '3.0.0'],
])

export function mayHavePolicies(currencyId: string): boolean {
  return policyCurrencies.includes(currencyId)
}

/** Asks for the app that is open on the device. */
export async function speaksPolicies(transport: DeviceTransport): Promise<boolean> {
  const { name, version } = await getAppAndVersion(transport)
  if (name === 'Exchange') return answersPolicyRequest(transport)
  const firstVersion = policyVersions.get(name)
  return firstVersion !== undefined && isVersionAtLeast(version, firstVersion)
}

const unknownRequest: number[] = [
  StatusCodes.CLA_NOT_SUPPORTED,
  StatusCodes.INVALID_CLA,
  StatusCodes.INS_NOT_SUPPORTED,
  StatusCodes.INVALID_INS,
]

/** The app for exchanges speaks as the Bitcoin app does that it was installed with. */
async function answersPolicyRequest(transport: DeviceTransport): Promise<boolean> {
  try {
    await new PolicyTransportClient(transport).getMasterFingerprint()
    return true
  } catch (error) {
    if (error instanceof TransportStatusError && unknownRequest.includes(error.statusCode))
      return false
    throw error
  }
}
