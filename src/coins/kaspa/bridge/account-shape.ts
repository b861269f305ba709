import { decodeAccountId, encodeAccountId } from '#core/accounts/account-id.ts'
import type { GetAccountShape } from '#core/bridge-builders/account-shape.ts'
import type { AddressStep } from '#core/bridge-builders/scan-accounts.ts'
import { cutToAccount } from '#core/derivation/derivation-path.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import { isBehind, keepAsKnown } from '#core/generic-bridge/node-behind.ts'
import type { AddressFunction, AddressResult } from '#core/model/device-access.ts'
import { replaceOperations } from '#core/operations/merge-operations.ts'
import type { KaspaAccount } from '../account.ts'
import { readAccountKey } from '../address-deriver.ts'
import { getKaspaOperations } from '../history/operations.ts'
import { fetchHeight, fetchNetworkInfo } from '../node/indexer.ts'
import { listSignedAmounts } from '../transaction/check-amounts.ts'
import { type KaspaAddressInfo, scanKaspaAddresses } from './account-addresses.ts'

/** Indexers and blocks may be late by so much. */
const OVERLAP = 2 * 60 * 60 * 1000

/** One step of a scan: the device gives an account's key, and the wallet derives the rest. */
export const createScanStep =
  (getAddress: AddressFunction) =>
  async (step: AddressStep): Promise<AddressResult> => {
    const { currency, derivationMode, deviceId, index, derivationsCache } = step
    const path = cutToAccount(getAccountPath(currency, derivationMode, index))
    const key =
      derivationsCache[path] ?? (await getAddress(deviceId, { path, currency, derivationMode }))
    derivationsCache[path] = key
    return key
  }

export const getAccountShape: GetAccountShape<KaspaAccount> = async ({
  currency,
  index,
  initialAccount,
  rest,
}) => {
  const xpub = rest.publicKey ?? decodeAccountId(initialAccount?.id ?? '').xpubOrAddress
  const id = encodeAccountId({
    type: 'js',
    version: '2',
    currencyId: currency.id,
    xpubOrAddress: xpub,
    derivationMode: '',
  })
  // The time goes first: what happens during the sync is asked for again in the next one.
  const { pastMedianTime = '1' } = await fetchNetworkInfo()
  const blockHeight = await fetchHeight()
  if (initialAccount && isBehind(blockHeight, initialAccount)) return keepAsKnown(initialAccount)
  const addresses = await scanKaspaAddresses(readAccountKey(xpub))
  const { nextReceiveAddress, nextChangeAddress, totalBalance, spendableBalance } = addresses
  const used = [...addresses.usedReceiveAddresses, ...addresses.usedChangeAddresses]
  const ownAddresses = new Set(used.map(({ address }) => address))

  const since = getStartTime(initialAccount)
  const recent = used.filter(({ timestamp = Infinity }) => timestamp >= since)
  const listed = await getKaspaOperations(
    recent.map(({ address }) => address),
    id,
    since,
    ownAddresses,
  )
  const known = initialAccount?.operations ?? []
  const signedAmounts = {
    ...initialAccount?.signedAmounts,
    ...listSignedAmounts(ownAddresses),
  }
  const settled = known.filter(({ date }) => date.getTime() < since)
  return {
    id,
    xpub,
    lastSyncTimestamp: Number.parseInt(pastMedianTime, 10),
    index,
    blockHeight,
    balance: totalBalance,
    spendableBalance,
    // What the chain took back is no longer listed.
    operations: replaceOperations(known, [...settled, ...listed]),
    nextChangeAddress: nextChangeAddress.address,
    nextChangeAddressType: nextChangeAddress.type,
    nextChangeAddressIndex: nextChangeAddress.index,
    nextReceiveAddress: nextReceiveAddress.address,
    nextReceiveAddressType: nextReceiveAddress.type,
    nextReceiveAddressIndex: nextReceiveAddress.index,
    ...(Object.keys(signedAmounts).length > 0 && { signedAmounts }),
    activeAddressCount: used.filter(({ balance }) => balance.gt(0)).length,
    freshAddress: nextReceiveAddress.address,
    freshAddressPath: getAddressPath(currency.coinType, index, nextReceiveAddress),
  }
}

function getStartTime(account: KaspaAccount | undefined): number {
  // An account that was cleared has no height, and is read anew.
  if (!account?.blockHeight || !account.lastSyncTimestamp) return 1
  return Math.max(account.lastSyncTimestamp - OVERLAP, 1)
}

const getAddressPath = (coinType: number, account: number, { type, index }: KaspaAddressInfo) =>
  `44'/${coinType}'/${account}'/${type}/${index}`
