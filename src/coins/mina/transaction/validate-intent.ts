import { utf8ToBytes } from '@noble/hashes/utils.js'
import { answerInTime } from '#core/async/retry.ts'
import { AlreadyDone, FeeNotLoaded } from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  findRecipientError,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { isValidMinaAddress } from '../address.ts'
import { MINA_MEMO_MAX_LENGTH } from '../config.ts'
import {
  MinaAccountCreationFeeWarning,
  MinaAmountBelowAccountCreationFee,
  MinaMemoTooLong,
} from '../errors.ts'
import { fetchDelegate } from '../node/ask-node.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const { type, memo, asset } = intent
  const isMemoLong = utf8ToBytes(memo?.value ?? '').length > MINA_MEMO_MAX_LENGTH
  const status = checkIntent(intent, balances, customFees, {
    fees: customFees?.value ? undefined : new FeeNotLoaded(),
    recipient: await findRecipientProblem(context, intent),
    transaction: isMemoLong ? new MinaMemoTooLong() : undefined,
  })
  const creationFee = (type === 'send' && customFees?.parameters?.accountCreationFee) || 0n
  if (typeof creationFee !== 'bigint' || creationFee === 0n) return status

  // It comes out of what arrives.
  const fee = writeAssetAmount(asset, creationFee)
  const isTooLittle = status.amount > 0n && status.amount < creationFee
  return {
    ...status,
    errors: {
      ...(isTooLittle && { amount: new MinaAmountBelowAccountCreationFee('', { amount: fee }) }),
      ...status.errors,
    },
    warnings: { ...status.warnings, recipient: new MinaAccountCreationFeeWarning('', { fee }) },
  }
}

/** Milliseconds. */
const PATIENCE = 5000

/** Who takes a delegation back delegates to the own account. */
async function findRecipientProblem(
  context: CoinApiContext,
  intent: Intent,
): Promise<Error | undefined> {
  const { type, recipient, sender } = intent
  const isEnd = type === 'unstake'
  const wrong = isEnd ? undefined : findRecipientError(intent, isValidMinaAddress(recipient))
  if (wrong || type === 'send') return wrong
  // A node that no payment needs.
  const delegate = await answerInTime(fetchDelegate(context, sender), PATIENCE)
  return delegate === (isEnd ? sender : recipient) ? new AlreadyDone() : undefined
}
