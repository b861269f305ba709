import { resolveTokenAccountId } from '#core/accounts/account-id.ts'
import { subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { Asset, Fees, GenericTransaction, Intent } from '#core/model/coin-api.ts'
import { type ChainModule, loadChainModules } from './chain-module.ts'
import { positive, toBigInt, toBigNumber } from './integer-amounts.ts'
import { findStakedAmount, isPaidIn } from './intent-status.ts'
import { countKeptFees, getModeRule, isStakingRule } from './mode-rules.ts'
import { getSendableBalance, recallBalances } from './reading/chain-balances.ts'

export function isStakingIntent(intent: Pick<Intent, 'intentType'>): boolean {
  return intent.intentType === 'staking'
}

export function isTransactionIntent(intent: Pick<Intent, 'intentType'>): boolean {
  return intent.intentType === 'transaction'
}

/** The transaction in the form that every chain's API understands. */
export async function intentFromTransaction(
  account: Account,
  transaction: GenericTransaction,
): Promise<Intent> {
  const modules = await loadChainModules(getCurrencyFamily(account.currency))
  return buildIntent(modules(account.currency), account, transaction)
}

/** What only the signing knows, such as the key that the device has just given. */
export type IntentChanges = Partial<Pick<Intent, 'amount' | 'senderPublicKey' | 'sequence'>>

export async function buildIntent(
  module: ChainModule,
  account: Account,
  transaction: GenericTransaction,
  changes: IntentChanges = {},
): Promise<Intent> {
  const { api, context, hooks } = module
  const { mode, nonce, recipient, useAllAmount } = transaction
  const { valAddress, valId, dstValAddress, withdrawId } = transaction
  const { type, isStaking, ...use } = readMode(hooks, transaction)
  const asset = await getAsset(module, account, transaction)
  const intent: Intent = {
    intentType: isStaking ? 'staking' : 'transaction',
    type,
    sender: account.freshAddress,
    senderPublicKey: hooks.addressLookup ? account.seedIdentifier : account.xpub,
    recipient,
    amount: computeAmount(module, account, transaction, { asset, ...use }),
    ...use,
    useAllAmount,
    asset,
    memo: hooks.buildIntentMemo?.(transaction) ?? getTextMemo(transaction),
    ...(nonce !== undefined && nonce >= 0 && { sequence: BigInt(nonce) }),
    ...(isStaking && { mode }),
    ...(valAddress && { valAddress }),
    ...(valId && { valId }),
    ...(dstValAddress && { dstValAddress }),
    ...(withdrawId && { withdrawId }),
    ...changes,
  }
  if (useAllAmount && use.amountUse === 'kept' && changes.amount === undefined) {
    intent.amount = findStakedAmount(intent, await recallBalances(module, account))
  }
  // The data of a token transfer holds the amount, so it comes last.
  const data = hooks.buildIntentData?.(transaction, account)
  return { ...intent, data: data ?? (await api.craftTransactionData(context, intent)) }
}

type ModeOfIntent = Pick<Intent, 'type' | 'amountUse' | 'keptFees'> & { isStaking: boolean }

function readMode(hooks: ChainModule['hooks'], transaction: GenericTransaction): ModeOfIntent {
  const { mode } = transaction
  const ownType = hooks.computeIntentType?.(transaction)
  if (!hooks.modes) {
    const type = ownType ?? getDefaultIntentType(mode)
    return { type, isStaking: stakingTypes.has(type) || stakingModes.has(mode ?? '') }
  }
  const rule = getModeRule(hooks, mode)
  const keptFees = countKeptFees(rule)
  return {
    type: ownType ?? mode ?? 'send',
    isStaking: isStakingRule(rule),
    amountUse: rule[1],
    ...(keptFees > 0n && { keptFees }),
  }
}

const stakingTypes = new Set(['stake', 'unstake', 'finalize_unstake'])
const stakingModes = new Set([
  'delegate',
  'undelegate',
  'redelegate',
  'claimReward',
  'compoundReward',
  'withdraw',
])

const defaultIntentTypes = new Map([
  ['delegate', 'stake'],
  ['undelegate', 'unstake'],
  ...['changeTrust', 'send', 'send-legacy', 'send-eip1559', ...stakingTypes].map(
    type => [type, type] as const,
  ),
])

function getDefaultIntentType(mode: string | undefined): string {
  if (!mode) return 'Payment'
  const type = defaultIntentTypes.get(mode)
  if (!type) throw new Error(`Unsupported transaction mode: ${mode}`)
  return type
}

/** Sending everything: all that there is of the asset, and what the fee leaves where that pays it. */
function computeAmount(
  { hooks }: ChainModule,
  account: Account,
  transaction: GenericTransaction,
  { asset, amountUse, keptFees = 0n }: Pick<Intent, 'asset' | 'amountUse' | 'keptFees'>,
): bigint {
  const { amount, subAccountId, useAllAmount } = transaction
  if (amountUse === 'none') return 0n
  if (!useAllAmount) return toBigInt(amount)
  const holder = subAccountId ? subAccountById(account, subAccountId) : account
  const fees = getFees({ hooks }, transaction)
  const fee = fees && isPaidIn(fees, asset) ? fees.value : 0n
  return holder ? positive(toBigInt(getSendableBalance(holder)) - fee * (1n + keptFees)) : 0n
}

/** The fees that the transaction carries by now. */
export function getFees(
  { hooks }: Pick<ChainModule, 'hooks'>,
  transaction: GenericTransaction,
): Fees | undefined {
  if (hooks.feesOf) return hooks.feesOf(transaction)
  const { feeAmounts = [], feeAsset } = hooks
  const { customFees, fees } = transaction
  const chosen = customFees ?? (fees ? { value: toBigInt(fees) } : undefined)
  if (!chosen) return undefined
  const parameters = { ...readFeeAmounts(transaction, feeAmounts), ...chosen.parameters }
  return {
    ...(feeAsset && { asset: feeAsset }),
    ...chosen,
    ...(Object.keys(parameters).length > 0 && { parameters }),
  }
}

function readFeeAmounts(transaction: object, names: readonly string[]): Record<string, bigint> {
  const amounts = Object.entries(transaction).filter(
    ([name, amount]) => names.includes(name) && BigNumber.isBigNumber(amount),
  )
  return Object.fromEntries(amounts.map(([name, amount]) => [name, toBigInt(amount)]))
}

/** What the transaction keeps of an estimate. A fee that the user has chosen tells nothing new. */
export function pickFeeAmounts(
  { hooks }: Pick<ChainModule, 'hooks'>,
  { parameters = {} }: Fees,
): Record<string, BigNumber> {
  const amounts = Object.entries(parameters).filter(
    (entry): entry is [string, bigint] =>
      !!hooks.feeAmounts?.includes(entry[0]) && typeof entry[1] === 'bigint',
  )
  return Object.fromEntries(amounts.map(([name, amount]) => [name, toBigNumber(amount)]))
}

async function getAsset(
  { currency, hooks }: ChainModule,
  account: Account,
  { subAccountId, assetReference, assetOwner }: GenericTransaction,
): Promise<Asset> {
  if (subAccountId) {
    // Some chains open a token account by a transaction of its own, which names it before.
    const token =
      subAccountById(account, subAccountId)?.token ??
      (await resolveTokenAccountId(subAccountId)).token
    const asset = token && hooks.getAssetFromToken?.(token, account.freshAddress)
    if (!asset) throw new Error(`No asset for the token account ${subAccountId}`)
    return { name: token.name, unit: token.units[0], ...asset }
  }
  if (assetReference) return { type: 'token', assetReference, assetOwner }
  return { type: 'native', name: currency.name, unit: currency.units[0] }
}

function getTextMemo({ memo, memoType, memoValue }: GenericTransaction): Intent['memo'] {
  if (memoType && memoValue) return { type: 'string', kind: memoType, value: memoValue }
  return memo ? { type: 'string', kind: 'text', value: memo } : { type: 'none' }
}
