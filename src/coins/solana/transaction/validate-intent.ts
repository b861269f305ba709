import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { AmountRequired, FeeTooHigh, NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { SolanaMemoIsTooLong, SolanaRecipientBelowRent } from '../errors.ts'
import {
  getMemoValue,
  getMint,
  getRawTransaction,
  isMemoWithinLimit,
  isStakingIntentOrStakeType,
  MAX_MEMO_BYTES,
  type SolanaIntent,
} from '../intent.ts'
import { getBalance, getRent } from '../node/ask-node.ts'
import { readSolanaConfig } from '../node/clusters.ts'
import { findMint, type MintAccount } from '../node/token-lookups.ts'
import { checkRecipient } from './checks/check-recipient.ts'
import { checkStakingIntent } from './checks/check-staking.ts'
import { checkTokenOperation, checkTokenTransfer } from './checks/check-token.ts'
import { type Examination, getNativeSpendable, getTokenSpendable } from './checks/findings.ts'
import { getTokenTransferFee } from './craft/token-transfer-fee.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: SolanaIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const fees = customFees?.value ?? 0n
  const examination: Examination = { context, intent, balances, fees, errors: {}, warnings: {} }
  const amounts = await examine(examination)
  const { errors, warnings } = examination
  return { errors, warnings, estimatedFees: fees, ...amounts }
}

type Amounts = Pick<IntentStatus, 'amount' | 'totalSpent'>

async function examine(examination: Examination): Promise<Amounts> {
  const { context, intent, fees } = examination
  if (getRawTransaction(intent)) return { amount: 0n, totalSpent: fees }
  const { name } = await readSolanaConfig(context)
  const currencyName = name ?? getCryptoCurrencyById(context.currencyId).name
  if (isStakingIntentOrStakeType(intent)) return checkStakingIntent(examination, currencyName)

  const address = getMint(intent)
  const mint = address ? await ifTold(findMint(context, address)) : undefined
  if (intent.type.startsWith('token.') && intent.type !== 'token.transfer') {
    if (mint) await checkTokenOperation(examination, mint)
    return { amount: intent.amount, totalSpent: fees }
  }
  await checkRecipient(examination, { currencyName, allowATA: !!address })
  checkMemo(examination)
  return address ? checkToken(examination, mint) : checkCoins(examination)
}

function checkMemo({ intent, errors }: Examination): void {
  if (isMemoWithinLimit(getMemoValue(intent) ?? '')) return
  errors.memo = errors.transaction = new SolanaMemoIsTooLong(undefined, {
    maxLength: MAX_MEMO_BYTES,
  })
}

async function checkToken(
  examination: Examination,
  mint: MintAccount | undefined,
): Promise<Amounts> {
  const { context, intent, errors } = examination
  const { useAllAmount = false, recipient } = intent
  const spendable = getTokenSpendable(examination)
  const amount = useAllAmount ? spendable : intent.amount
  const transferFee =
    mint && (await ifTold(getTokenTransferFee(context, mint, { amount, useAllAmount })))
  const totalSpent = transferFee ? BigInt(transferFee.transferAmountIncludingFee) : amount
  if (!useAllAmount && amount <= 0n) errors.amount = new AmountRequired()
  else if (amount <= 0n || totalSpent > spendable) errors.amount = new NotEnoughBalance()
  if (mint && recipient && !errors.recipient) await checkTokenTransfer(examination, mint)
  return { amount, totalSpent }
}

async function checkCoins(examination: Examination): Promise<Amounts> {
  const { intent, fees, errors, warnings } = examination
  const spendable = getNativeSpendable(examination)
  const amount = intent.useAllAmount ? positive(spendable - fees) : intent.amount
  if (!intent.useAllAmount && amount <= 0n) errors.amount = new AmountRequired()
  else if (amount <= 0n || amount + fees > spendable) errors.amount = new NotEnoughBalance()
  if (!errors.recipient && !errors.amount) await checkRentOfRecipient(examination, amount)
  if (amount > 0n && 10n * fees > amount) warnings.feeTooHigh = new FeeTooHigh()
  return { amount, totalSpent: amount + fees }
}

/** The chain refuses what would leave the recipient with less than an account must hold. */
async function checkRentOfRecipient(
  { context, intent, errors }: Examination,
  amount: bigint,
): Promise<void> {
  const answers = await ifTold(
    Promise.all([getRent(context, 0), getBalance(context, intent.recipient)]),
  )
  if (!answers) return
  const [rent, balance] = answers
  if (balance + amount >= rent) return
  const minimumAmount = writeAssetAmount(intent.asset, rent - balance)
  errors.amount = new SolanaRecipientBelowRent(undefined, { minimumAmount })
}
