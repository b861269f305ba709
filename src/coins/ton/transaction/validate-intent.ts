import {
  AmountRequired,
  InvalidAddress,
  NotEnoughBalance,
  UntrueChainData,
  WholeBalanceWarning,
} from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { findRecipientError, keepFound } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { JETTON_TRANSFER_COINS, JETTON_TRANSFER_GAS, MINIMUM_BALANCE_TO_SEND } from '../amounts.ts'
import {
  TonBalanceBelowSendMinimum,
  TonCommentInvalid,
  TonJettonTransferWarning,
  TonParentBalanceBelowJettonFee,
  TonUnknownJettonWallet,
} from '../errors.ts'
import { getComment, isJetton, type TonIntent } from '../intent.ts'
import { readAddress, writeWalletAddress } from '../wallet-contract.ts'
import { checkJettonWallet, isWalletOfTwo } from './jetton-wallet.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: TonIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const { amount, sender, asset } = intent
  const untrue = await findJettonProblem(context, intent, balances)
  const estimatedFees = customFees?.value ?? 0n
  const totalSpent = isJetton(intent) ? amount : amount + estimatedFees
  return {
    errors: keepFound({
      recipient: findRecipientError(
        { ...intent, sender: unify(sender), recipient: unify(intent.recipient) },
        !!readAddress(intent.recipient),
      ),
      sender: readAddress(sender)
        ? undefined
        : new InvalidAddress(undefined, { currencyName: asset.name ?? '' }),
      amount: untrue.error ?? findAmountError(intent, totalSpent, balances),
      transaction: isCommentValid(intent) ? undefined : new TonCommentInvalid(),
    }),
    warnings: keepFound({ amount: untrue.warning ?? findAmountWarning(intent) }),
    estimatedFees,
    amount,
    totalSpent,
  }
}

type Problem = { error?: Error; warning?: Error }

async function findJettonProblem(
  context: CoinApiContext,
  intent: TonIntent,
  balances: Balance[],
): Promise<Problem> {
  if (!isJetton(intent)) return {}
  if (isWalletOfTwo(intent, balances)) return { error: new UntrueChainData() }
  try {
    const proof = await checkJettonWallet(context, intent)
    return proof === 'proven' ? {} : { warning: new TonUnknownJettonWallet() }
  } catch (error) {
    // Without an answer nothing is proven. It is asked again before the device signs.
    if (isErrorNamed(error, 'UntrueChainData')) return { error }
    return { warning: new TonUnknownJettonWallet() }
  }
}

function findAmountWarning(intent: TonIntent): Error | undefined {
  if (isJetton(intent)) return new TonJettonTransferWarning()
  return intent.useAllAmount ? new WholeBalanceWarning() : undefined
}

/** One address has several forms. */
function unify(text: string): string {
  const address = readAddress(text)
  return address ? writeWalletAddress(address) : text
}

function findAmountError(intent: TonIntent, totalSpent: bigint, balances: Balance[]) {
  const coins = balances.find(({ asset }) => asset.type === 'native')?.value ?? 0n
  const { assetReference } = intent.asset
  const held = isJetton(intent)
    ? (balances.find(({ asset }) => asset.assetReference === assetReference)?.value ?? 0n)
    : coins
  if (isJetton(intent) && coins < JETTON_TRANSFER_COINS + JETTON_TRANSFER_GAS) {
    return new TonParentBalanceBelowJettonFee()
  }
  if (intent.amount === 0n) return new AmountRequired()
  if (totalSpent > held) return new NotEnoughBalance()
  if (!isJetton(intent) && coins < MINIMUM_BALANCE_TO_SEND) return new TonBalanceBelowSendMinimum()
}

/** The device can show nothing else. */
function isCommentValid(intent: TonIntent): boolean {
  const comment = getComment(intent)
  return !!comment && (comment.isEncrypted || /^[\x20-\x7f]{0,120}$/.test(comment.text))
}
