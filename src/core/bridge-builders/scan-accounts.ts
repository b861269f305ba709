import { from, fromEvent, lastValueFrom, reduce, takeUntil } from 'rxjs'
import { encodeAccountId } from '#core/accounts/account-id.ts'
import { EMPTY_BALANCE_HISTORY_CACHE } from '#core/accounts/balance-history-cache.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getDerivationModes, getNewAccountModes } from '#core/derivation/derivation-modes.ts'
import {
  getAccountPath,
  getDerivationScheme,
  hasSeveralAccounts,
} from '#core/derivation/derivation-schemes.ts'
import type { Account } from '#core/model/account.ts'
import type { CurrencyBridge, SyncConfig } from '#core/model/account-bridge.ts'
import type { AddressFunction, AddressResult } from '#core/model/device-access.ts'
import { applyAccountShape, checkShape, type GetAccountShape } from './account-shape.ts'
import { streamJob } from './stream-job.ts'

export type AddressStep = {
  /** The number of the account, counted from 0. */
  index: number
  /** Answers of the device during this scan, by path and derivation mode. */
  derivationsCache: Record<string, AddressResult>
  /** The path with `<coin>` and `<account>` still to be filled in. */
  derivationScheme: string
  derivationMode: string
  currency: CryptoCurrency
  deviceId: string
}

export type ScanAccountsOptions<A extends Account> = {
  getAccountShape: GetAccountShape<A>
  getAddressFn: AddressFunction
  /** The device's answer for one account. Null ends the walk through this derivation mode. */
  buildIterateResult?(step: AddressStep): Promise<AddressResult | null>
  /** For chains on which one key owns several accounts, or none. */
  listAddresses?(o: { publicKey: string; currency: CryptoCurrency }): Promise<string[]>
}

type Scan = {
  currency: CryptoCurrency
  deviceId: string
  syncConfig: SyncConfig
  signal: AbortSignal
  derivationsCache: AddressStep['derivationsCache']
}

/**
 * The `scanAccounts` of a currency bridge. Each derivation mode is walked until its first unused
 * account, which is offered as a new one where the mode allows it.
 */
export function createScanAccounts<A extends Account = Account>(
  options: ScanAccountsOptions<A>,
): CurrencyBridge['scanAccounts'] {
  return ({ currency, deviceId, syncConfig, scheme }) =>
    streamJob(async (emit, signal) => {
      const scan: Scan = { currency, deviceId, syncConfig, signal, derivationsCache: {} }
      const modes =
        scheme === undefined || scheme === null ? getDerivationModes(currency) : [scheme]
      for (const derivationMode of modes) {
        for await (const account of walkMode(options, scan, derivationMode)) {
          emit({ type: 'discovered', account })
        }
      }
    })
}

async function* walkMode<A extends Account>(
  options: ScanAccountsOptions<A>,
  scan: Scan,
  derivationMode: string,
): AsyncGenerator<A> {
  const { currency, signal } = scan
  const mayBeNew = getNewAccountModes(currency).some(mode => mode === derivationMode)
  let seedIdentifier: string | undefined

  for (let index = 0; !signal.aborted; index++) {
    const key = await askDevice(options, scan, derivationMode, index)
    if (!key || signal.aborted) return
    seedIdentifier ??= key.publicKey
    const addresses = options.listAddresses
      ? await options.listAddresses({ publicKey: key.publicKey, currency })
      : [key.address]

    let isUsed = false
    for (const [position, address] of addresses.entries()) {
      const blank = makeBlankAccount(currency, derivationMode, { ...key, address })
      const place = { index: index + position, seedIdentifier }
      const account = await readAccount(options, scan, { ...blank, ...place } as A, key)
      if (account.used || mayBeNew) yield account
      isUsed ||= account.used
    }
    if (!isUsed || !hasSeveralAccounts(currency, derivationMode)) return
  }
}

async function askDevice<A extends Account>(
  { buildIterateResult, getAddressFn }: ScanAccountsOptions<A>,
  { currency, deviceId, derivationsCache, signal }: Scan,
  derivationMode: string,
  index: number,
): Promise<AddressResult | null> {
  if (buildIterateResult) {
    const derivationScheme = getDerivationScheme(currency, derivationMode)
    const step = { index, derivationsCache, derivationScheme, derivationMode, currency, deviceId }
    return buildIterateResult(step)
  }
  const path = getAccountPath(currency, derivationMode, index)
  return getAddressFn(deviceId, { path, currency, derivationMode, signal })
}

/** Gives up as soon as the scan is stopped. */
function readAccount<A extends Account>(
  { getAccountShape }: ScanAccountsOptions<A>,
  { syncConfig, signal }: Scan,
  blank: A,
  { address: _address, path, ...rest }: AddressResult,
): Promise<A> {
  const { currency, index, freshAddress: address, derivationMode } = blank
  const info = { currency, index, address, derivationPath: path, derivationMode, rest }
  return lastValueFrom(
    from(getAccountShape(info, syncConfig)).pipe(
      takeUntil(fromEvent(signal, 'abort')),
      reduce((account, shape) => applyAccountShape(account, checkShape(shape)), blank),
    ),
  )
}

function makeBlankAccount(
  currency: CryptoCurrency,
  derivationMode: string,
  { address, path }: AddressResult,
): Omit<Account, 'index' | 'seedIdentifier'> {
  const id = { type: 'js', version: '2', currencyId: currency.id, xpubOrAddress: address }
  return {
    type: 'Account',
    id: encodeAccountId({ ...id, derivationMode }),
    currency,
    derivationMode,
    freshAddress: address,
    freshAddressPath: path,
    used: false,
    balance: new BigNumber(0),
    spendableBalance: new BigNumber(0),
    blockHeight: 0,
    creationDate: new Date(),
    lastSyncDate: new Date(0),
    operationsCount: 0,
    operations: [],
    pendingOperations: [],
    balanceHistoryCache: EMPTY_BALANCE_HISTORY_CACHE,
    swapHistory: [],
  }
}
