import { recomputeBalanceHistoryCaches } from '#core/accounts/balance-history-cache.ts'
import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { isOperationType } from '#core/generic-bridge/reading/chain-operations.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'

export const stacksSerialization: AccountRawHooks = {
  assignToAccountRaw,

  /** Older versions called an operation as the contract's function, and left out its fee. */
  assignFromAccountRaw(raw, account) {
    assignFromAccountRaw(raw, account)
    if (account.operations.every(({ type }) => isOperationType(type))) return
    account.operations = account.operations.map(operation =>
      isOperationType(operation.type)
        ? operation
        : {
            ...operation,
            type: 'CONTRACT_CALL',
            value: operation.hasFailed ? operation.value : operation.value.plus(operation.fee),
          },
    )
    account.balanceHistoryCache = recomputeBalanceHistoryCaches(account)
  },
}
