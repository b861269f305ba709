import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { EMPTY_BALANCE_HISTORY_CACHE } from '#core/accounts/balance-history-cache.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { getSerializedAddressParameters } from '#core/derivation/derivation-path.ts'
import { AddressesSanctionedError } from '#core/errors/wallet-errors.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountBridge, BridgeExtensions, FamilyBridge } from '#core/model/account-bridge.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { isAddressSanctioned } from './sanctions.ts'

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
    async getTransactionStatus(account, transaction) {
      const [status, sanctions] = await Promise.all([
        bridge.getTransactionStatus(account, transaction),
        findSanctions(account, transaction.recipient),
      ])
      return { ...status, errors: { ...status.errors, ...sanctions } }
    },
    signOperation(request) {
      tryPausedServices()
      return bridge.signOperation(request)
    },
    broadcast(request) {
      tryPausedServices()
      return bridge.broadcast(request)
    },
  }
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
    ...withoutHistory(account),
    subAccounts: account.subAccounts?.map(withoutHistory),
    blockHeight: 0,
    lastSyncDate: new Date(0),
    syncHash: undefined,
  }
}

function withoutHistory<Holder extends AccountLike>(holder: Holder): Holder {
  return {
    ...holder,
    operations: [],
    operationsCount: 0,
    balanceHistoryCache: EMPTY_BALANCE_HISTORY_CACHE,
  }
}

function refuse(member: string): never {
  throw new Error(`${member} is not supported for this currency`)
}
