import { derivationModeSupport } from '#core/derivation/derivation-modes.ts'
import { getSerializedAddressParameters as serializePath } from '#core/derivation/derivation-path.ts'
import { getEnv } from '#core/env/env.ts'
import type { Account } from '#core/model/account.ts'
import { zcashSignerContext } from '../device-app/zcash-app.ts'
import { askNative } from '../native/native-access.ts'
import { getZcashNetwork } from '../network.ts'
import { mockKeys } from './mock-keys.ts'

type OnDevice = { deviceId: string }

/** What the family's screens ask beside the bridge. */
export async function getFullViewingKey(
  account: Account,
  { deviceId, path = account.freshAddressPath }: OnDevice & { path?: string },
): Promise<{ viewKey: string; path: string }> {
  if (getEnv('MOCK')) return mockKeys.getFullViewingKey(account, path)
  const ask = zcashSignerContext(deviceId, app => app.getFullViewingKey(path), account.currency)
  return { viewKey: await ask, path }
}

export async function getShieldedAddress(
  account: Account,
  { deviceId, display = false }: OnDevice & { display?: boolean },
): Promise<{ address: string }> {
  if (getEnv('MOCK')) return mockKeys.getShieldedAddress(account)
  const { currency, freshAddressPath } = account
  // The account has one private address, whatever transparent one is next.
  const path = freshAddressPath.replace(/\d+\/\d+$/, '0/0')
  const address = await zcashSignerContext(
    deviceId,
    app => app.getShieldedAddress(path, display),
    currency,
  )
  return { address }
}

export async function deriveShieldedAddress(
  { currency }: Account,
  viewKey: string,
): Promise<string> {
  if (getEnv('MOCK')) return mockKeys.deriveShieldedAddress()
  return askNative(native => native.deriveShieldedAddress(viewKey, getZcashNetwork(currency.id)))
}

const formatCodes = { legacy: 0, p2sh: 1, bech32: 2, bitcoin_cash: 3, bech32m: 4 }

/** For the app that exchanges coins, which checks that an address is the device's own. */
export function getSerializedAddressParameters(account: Account, format?: string): Uint8Array {
  const { addressFormat } = derivationModeSupport(account.derivationMode, account.currency)
  const name = format && Object.hasOwn(formatCodes, format) ? format : addressFormat
  const code = formatCodes[name as keyof typeof formatCodes]
  if (code === undefined) throw new Error(`unsupported format ${name}`)
  return Uint8Array.of(code, ...serializePath(account))
}
