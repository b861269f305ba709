import type { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'

/** What the operation added to the account; some families count it otherwise. */
export function useOperationAmount(operation: Operation, account: AccountLike): BigNumber {
  return useFamilyDetails(account)?.getAmount?.(operation) ?? getSignedAmount(operation)
}

/** What the account's family adds to the details. Tokens have no family. */
export function useFamilyDetails(account: AccountLike): FamilyUiModule['operationDetails'] {
  const family = account.type === 'Account' ? getCurrencyFamily(account.currency) : undefined
  return getFamilyUiModule(family)?.operationDetails
}
