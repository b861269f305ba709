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
import { applyAccountShape, type GetAccountShape } from './account-shape.ts'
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
      const modes = scheme === undefined || scheme === null ? getDerivationModes(currency) : [scheme]
      for (const derivationMode of modes) {
        for await (const account of walkMode(options, scan, derivationMode)) {
          emit({ type: 'discovered', account })
        }
      }
    })
}
