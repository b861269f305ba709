import { configureStore } from '@reduxjs/toolkit'
import { firstValueFrom, lastValueFrom, type Observable, toArray } from 'rxjs'
import { fromAccountRaw, toAccountRaw } from '#core/accounts/account-raw.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridgeByFamily, getCurrencyBridge } from '#core/bridges/bridge-lookup.ts'
import {
  loadCoinTransactionModule,
  registerCoinModules,
} from '#core/coin-modules/coin-module-registry.ts'
import { buildFamilyMemoPatch } from '#core/coin-modules/family-memo.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { SignedOperation, SignOperationEvent } from '#core/model/sign-events.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { getBalanceChange } from '#core/operations/operation-parts.ts'
import { resolveAppRequest } from '#device/connect-app/app-request.ts'
import { connectAppWithDmk } from '#device/connect-app/connect-app.ts'
import { startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { createTokensDataSource } from '#renderer/shell/remote-config/tokens-data-source.ts'

const families = import.meta.glob<Record<string, CoinModuleDescriptor>>(
  '../src/coins/*/family.ts',
  { eager: true },
)
const syncConfig = { paginationConfig: {} }
const deviceId = ''

export type TestWallet = Awaited<ReturnType<typeof openTestWallet>>
export type Payment = Pick<TransactionCommon, 'amount' | 'recipient'> & { memo?: string }

/** For tests: the wallet without its screens, in a sandbox of its own whose user says yes. */
export async function openTestWallet(currencyId: string) {
  registerCoinModules(Object.values(families).flatMap(family => Object.values(family)))
  const sandbox = await startSandboxWithKit()
  sandbox.device.configure({ answers: { answer: 'approve', after: 0 } })
  const { dispatch } = configureStore({
    reducer: { [calApi.reducerPath]: calApi.reducer },
    middleware: defaults => defaults().concat(calApi.middleware),
  })
  setCryptoAssetsStore(createTokensDataSource(dispatch))
  const currency = getCryptoCurrencyById(currencyId)
  const family = getCurrencyFamily(currency)
  const bridge = await getAccountBridgeByFamily(family)
  const { toTransactionRaw, fromTransactionRaw } = await loadCoinTransactionModule(family)

  return {
    sandbox,
    currency,
    bridge,

    /** Opens the currency's app first, which may have to be installed. */
    async scan(scanned = currency): Promise<Account[]> {
      const request = resolveAppRequest({ currency: scanned })
      await lastValueFrom(connectAppWithDmk()({ deviceId, request }))
      const { scanAccounts } = await getCurrencyBridge(scanned)
      const found = scanAccounts({ currency: scanned, deviceId, syncConfig }).pipe(toArray())
      return (await lastValueFrom(found)).map(({ account }) => account)
    },

    showAddress: (account: Account) =>
      firstValueFrom(bridge.receive(account, { deviceId, verify: true })),

    prepare(account: Account, { amount, recipient, memo }: Payment): Promise<TransactionCommon> {
      const blank = bridge.createTransaction(account)
      const patch = { amount, recipient, ...buildFamilyMemoPatch(family, memo, null, blank) }
      return bridge.prepareTransaction(account, bridge.updateTransaction(blank, patch))
    },

    async sign(account: Account, transaction: TransactionCommon) {
      const reviewed = await bridge.getTransactionStatus(account, transaction)
      return getSigned(bridge.signOperation({ account, transaction, deviceId, reviewed }))
    },

    /** Takes each part over as it comes, as the wallet's store does. */
    async sync(account: Account, syncType?: number): Promise<Account> {
      let latest = account
      const config = { ...syncConfig, ...(syncType && { syncType }) }
      await bridge.sync(account, config).forEach(update => {
        latest = update(latest)
      })
      return latest
    },

    /** As they are after the wallet was closed and opened again. */
    restore: async (account: Account): Promise<Account> =>
      fromAccountRaw(throughJson(await toAccountRaw(account))),
    restoreTransaction: (transaction: TransactionCommon): TransactionCommon =>
      fromTransactionRaw(throughJson(toTransactionRaw(transaction))),
  }
}

/** What the history makes of the balance. */
export const sumOperations = ({ operations }: Pick<Account, 'operations'>): BigNumber =>
  BigNumber.sum(0, ...operations.map(getBalanceChange))

export async function getSigned(events: Observable<SignOperationEvent>): Promise<SignedOperation> {
  const last = await lastValueFrom(events)
  if (last.type !== 'signed') throw new Error('The transaction was not signed')
  return last.signedOperation
}

function throughJson<Value>(value: Value): Value {
  return JSON.parse(JSON.stringify(value))
}
