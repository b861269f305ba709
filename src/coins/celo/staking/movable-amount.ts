import { subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { CeloAccount } from '../account.ts'
import type { CeloTransaction } from '../transaction.ts'
import { getPendingValue, getVote } from './staking.ts'

/** Who locks everything still has to pay for voting, and one day for taking it back: 0.1 CELO. */
const KEPT_FOR_FEES = new BigNumber(10).pow(17)

/** The most that the transaction can be about. */
export function getMovableAmount(account: CeloAccount, transaction: CeloTransaction): BigNumber {
  return BigNumber.max(0, reckon(account, transaction))
}

function reckon(account: CeloAccount, transaction: CeloTransaction): BigNumber {
  const { mode, recipient, index, subAccountId, feeCurrency, feeCurrencyAccountId } = transaction
  const fees = transaction.fees ?? new BigNumber(0)
  const nonvoting = account.celoResources?.nonvotingLockedBalance ?? new BigNumber(0)
  switch (mode) {
    case 'send': {
      const payer = feeCurrency ? feeCurrencyAccountId : account.id
      const sender = (subAccountId && subAccountById(account, subAccountId)) || account
      const sendable = getSendableBalance(sender)
      return payer === sender.id ? sendable.minus(fees) : sendable
    }
    case 'lock':
      return getSendableBalance(account).minus(BigNumber.max(KEPT_FOR_FEES, fees))
    case 'vote':
    case 'unlock':
      return nonvoting
        .minus(getPendingValue(account, 'VOTE'))
        .minus(getPendingValue(account, 'UNLOCK'))
    case 'revoke':
      return getVote(account, recipient, index ?? 0)?.amount ?? new BigNumber(0)
    default:
      return new BigNumber(0)
  }
}
