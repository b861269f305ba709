import { AlreadyDone, ClaimRewardsFeesWarning } from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  extendStatus,
  findRecipientError,
  readFunds,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { isSystemContract, isValidMultiversxAddress } from '../address.ts'
import {
  MultiversXDelegationBelowMinimumError,
  MultiversXGuardedAccountError,
  MultiversXMinDelegatedAmountError,
  MultiversXMinUndelegatedAmountError,
  NotEnoughEGLDForFees,
} from '../errors.ts'
import { isGuarded } from '../node/ask-api.ts'
import { ONE_EGLD } from '../staking/limits.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const sender = (await isGuarded(context, intent.sender))
    ? new MultiversXGuardedAccountError()
    : undefined
  return intent.type === 'send'
    ? checkIntent(intent, balances, customFees, {
        sender,
        recipient: findRecipientError(intent, isValidMultiversxAddress(intent.recipient)),
      })
    : checkStake(intent, balances, customFees, sender)
}

function checkStake(
  stake: Intent,
  balances: Balance[],
  fees: Fees | undefined,
  sender: Error | undefined,
): IntentStatus {
  const { type, recipient, amountUse } = stake
  // Stakes are counted by their provider.
  const intent = { ...stake, valAddress: recipient }
  const status = checkIntent(intent, balances, fees, {
    sender,
    // Whatever is sent to an ordinary account is gone.
    recipient: findRecipientError(intent, isSystemContract(recipient)),
  })
  const { amount, estimatedFees } = status
  const position = balances.find(({ stake: one }) => one?.delegate === recipient && isActive(one))
  const isReady = ({ stake: one }: Balance) =>
    one?.delegate === recipient && one.state === 'withdrawable'
  const canPay = readFunds(intent, balances).coins >= estimatedFees
  const problem =
    amountUse !== 'spent' && !canPay
      ? new NotEnoughEGLDForFees('', { fee: writeAssetAmount(intent.asset, estimatedFees) })
      : amount > 0n
        ? findLimitProblem(intent, amount, position?.stake?.amount ?? 0n)
        : type === 'withdraw' && !balances.some(isReady)
          ? new AlreadyDone()
          : undefined
  const isLoss = isAboutRewards(type) && estimatedFees > (position?.stake?.amountRewarded ?? 0n)
  return extendStatus(status, {
    errors: { amount: problem },
    warnings: { amount: isLoss ? new ClaimRewardsFeesWarning() : undefined },
  })
}

const isAboutRewards = (type: string) => type === 'claimRewards' || type === 'reDelegateRewards'
const isActive = ({ state }: { state: string }) => state === 'active'

function findLimitProblem({ type, asset }: Intent, amount: bigint, staked: bigint) {
  const limit = { formattedAmount: writeAssetAmount(asset, ONE_EGLD) }
  if (type === 'delegate' && amount < ONE_EGLD) {
    return new MultiversXMinDelegatedAmountError('', limit)
  }
  if (type !== 'unDelegate' || amount > staked) return undefined
  if (amount < ONE_EGLD) return new MultiversXMinUndelegatedAmountError('', limit)
  const rest = staked - amount
  return rest > 0n && rest < ONE_EGLD
    ? new MultiversXDelegationBelowMinimumError('', limit)
    : undefined
}
