import { catchError, throwError, using } from 'rxjs'
import { changeHolders } from '#core/accounts/account-parts.ts'
import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { EMPTY_BALANCE_HISTORY_CACHE } from '#core/accounts/balance-history-cache.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { getSerializedAddressParameters } from '#core/derivation/derivation-path.ts'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { AddressesSanctionedError } from '#core/errors/wallet-errors.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge, BridgeExtensions, FamilyBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { startScreenWait, waitOnScreen } from '#core/network/busy-services.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { signBesideMissing, withoutMissing } from './beside-missing.ts'
import { syncWithPayments } from './payment-end.ts'
import { isAddressSanctioned } from './sanctions.ts'
import { findLatest, sendRecorded, settleSending } from './sending.ts'

/** What every bridge has; a family gives only the members in which it differs. */
export const defaultAccountBridgeExtensions: BridgeExtensions &
  Pick<AccountBridge, 'updateTransaction'> = {
  updateTransaction: updateTransactionIfChanged,
  isAccountEmpty,
  clearAccount,
  initAccount: () => {},
  getEstimationRecipient: ({ currency }) => {
    throw new Error(`no estimation recipient for currency ${currency.id}`)
  },
  getStakesCount: () => 0,
  getSerializedAddressParameters,
  getStuckAccountAndOperation: () => undefined,
  withoutNetworkFees: transaction => transaction,

  isEditableOperation: () => false,
  isStrategyDisabled: () => false,
  getEditTransactionPatch: async () => refuse('getEditTransactionPatch'),
  getFormattedFeeFields: () => refuse('getFormattedFeeFields'),
  hasMinimumFundsToSpeedUp: async () => false,
  hasMinimumFundsToCancel: async () => false,
  isTransactionConfirmed: async () => refuse('isTransactionConfirmed'),
}

/** A family's bridge as the wallet uses it: complete, and with recipients checked. */
export function decorateAccountBridge(
  familyBridge: FamilyBridge,
  extensions: Partial<BridgeExtensions> = {},
): AccountBridge {
  const bridge = { ...defaultAccountBridgeExtensions, ...familyBridge, ...extensions }
  return {
    ...bridge,
    sync: (account, config) => syncWithPayments(bridge, account, config),
    prepareTransaction: (account, transaction) =>
      waitOnScreen(() => bridge.prepareTransaction(withoutMissing(account), transaction)),
    estimateMaxSpendable: ({ account, parentAccount, ...request }) =>
      waitOnScreen(() =>
        bridge.estimateMaxSpendable({
          ...request,
          account: withoutMissing(account),
          ...(parentAccount && { parentAccount: withoutMissing(parentAccount) }),
        }),
      ),
    async getTransactionStatus(known, transaction) {
      const account = withoutMissing(known)
      const [status, sanctions] = await waitOnScreen(() =>
        Promise.all([
          bridge.getTransactionStatus(account, transaction),
          findSanctions(account, transaction.recipient),
        ]),
      )
      const explained = explainAmount(status.errors, account, transaction, status.estimatedFees)
      return { ...status, errors: { ...status.errors, ...explained, ...sanctions } }
    },
    signOperation(request) {
      tryPausedServices()
      const latest = findLatest(request.account)
      const account = withoutMissing(latest)
      const explain = (amount: Error) =>
        throwError(() => explainAmount({ amount }, account, request.transaction).amount ?? amount)
      const signing = bridge.signOperation({ ...request, account }).pipe(catchError(explain))
      return using(startScreenWait, () => signBesideMissing(bridge, latest, signing))
    },
    signRawOperation(request) {
      tryPausedServices()
      const latest = findLatest(request.account)
      const signing = bridge.signRawOperation({ ...request, account: withoutMissing(latest) })
      return using(startScreenWait, () => signBesideMissing(bridge, latest, signing))
    },
    broadcast(request) {
      tryPausedServices()
      return waitOnScreen(() => sendRecorded(bridge, request))
    },
    settleSending: accountId => settleSending(bridge, accountId),
  }
}

/** Where a payment spends whole coins, what comes back of the last one is missing until a block has it. */
function explainAmount(
  { amount: error }: Record<string, Error>,
  account: Account,
  { amount, useAllAmount, subAccountId }: TransactionCommon,
  fees = new BigNumber(0),
): { amount?: Error } {
  if (!isErrorNamed(error, 'NotEnoughBalance')) return {}
  // Who sends everything has no smaller amount to enter: the error's text is another one.
  if (useAllAmount) Object.assign(error, { textContext: 'all' })
  if (subAccountId || account.pendingOperations.length === 0) return {}
  const sendable = getSendableBalance(account).minus(fees)
  const isThere = useAllAmount ? sendable.gt(0) : sendable.gte(amount)
  return isThere ? { amount: new PreviousTransactionPending() } : {}
}

async function findSanctions(
  { currency, freshAddress }: Account,
  recipient: string,
): Promise<Record<string, Error>> {
  const addresses = Object.entries({ sender: freshAddress, recipient })
  const errors = await Promise.all(
    addresses.map(async ([field, address]) => {
      const isSanctioned = address && (await isAddressSanctioned(currency, address))
      return isSanctioned
        ? [[field, new AddressesSanctionedError(undefined, { addresses: [address] })]]
        : []
    }),
  )
  return Object.fromEntries(errors.flat())
}

/** What only this wallet knows stays: swaps, and transactions that no block holds yet. */
function clearAccount(account: Account): Account {
  return {
    ...changeHolders(account, holder => ({
      ...holder,
      operations: [],
      operationsCount: 0,
      balanceHistoryCache: EMPTY_BALANCE_HISTORY_CACHE,
    })),
    blockHeight: 0,
    lastSyncDate: new Date(0),
    syncHash: undefined,
  }
}

function refuse(member: string): never {
  throw new Error(`${member} is not supported for this currency`)
}
