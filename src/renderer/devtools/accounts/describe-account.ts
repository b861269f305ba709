import type { AccountDescriptor, AccountEntry } from '#core/account-data/account-entries.ts'
import { cutToAccount } from '#core/derivation/derivation-path.ts'
import type { Account } from '#core/model/account.ts'

/** 78 bytes and a checksum, in Base58. Other families keep plain public keys in the same field. */
const extendedKey = /^[1-9A-HJ-NP-Za-km-z]{111}$/
/** They write extended keys in their own way. */
const familiesWithOwnKeys = ['cardano', 'kaspa']

/** The account as the newer model knows it. Its path ends where its addresses begin. */
export function describeAccount(account: Account): AccountEntry {
  const { id, xpub = '', freshAddress, freshAddressPath, currency } = account
  const common = { purpose: 'account', version: '2', network: currency.id } as const
  const isUtxo = extendedKey.test(xpub) || familiesWithOwnKeys.includes(currency.family)
  const path = isUtxo ? cutToAccount(freshAddressPath) : freshAddressPath
  const descriptor: AccountDescriptor = isUtxo
    ? { ...common, path, type: 'utxo', xpub }
    : { ...common, path, type: 'address', address: freshAddress }
  return { descriptor, legacyId: id }
}
