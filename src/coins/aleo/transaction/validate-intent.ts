import {
  checkIntent,
  findRecipientError,
  keepFound,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { isAleoAddress } from '../address.ts'
import { canSendAleo } from '../config.ts'
import { AleoServiceMissing, AleoUnbondingStartsAnew } from '../errors.ts'
import { findStakeProblems } from '../staking/check-stake.ts'
import type { AleoIntent } from './craft-transaction.ts'

/** On what everybody can see. Private payments are the wallet's own matter. */
export async function validateIntent(
  { currencyId }: CoinApiContext,
  intent: AleoIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  if (!canSendAleo(currencyId)) {
    return checkIntent(intent, balances, customFees, { recipient: new AleoServiceMissing() })
  }
  if (intent.type === 'transfer_public' || intent.type === 'transfer_token_public') {
    const recipient = findRecipientError(intent, isAleoAddress(intent.recipient))
    return checkIntent(intent, balances, customFees, { recipient })
  }
  const plain = checkIntent(intent, balances, customFees)
  const problems = await findStakeProblems(
    currencyId,
    { ...intent, amount: plain.amount },
    balances,
  )
  return {
    ...plain,
    errors: { ...keepFound(problems), ...plain.errors },
    warnings: { ...plain.warnings, ...keepFound({ unbonding: findDelay(intent, balances) }) },
  }
}

/** All that is on its way back has one clock. */
function findDelay({ type, asset }: AleoIntent, balances: Balance[]): Error | undefined {
  const waiting = balances.find(({ stake }) => stake && stake.state !== 'active')
  if (type !== 'unbond_public' || !waiting) return undefined
  return new AleoUnbondingStartsAnew(undefined, { amount: writeAssetAmount(asset, waiting.value) })
}
