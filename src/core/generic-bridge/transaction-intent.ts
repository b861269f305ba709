import { resolveTokenAccountId } from '#core/accounts/account-id.ts'
import { subAccountById } from '#core/accounts/account-parts.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { Asset, GenericTransaction, Intent } from '#core/model/coin-api.ts'
import { type ChainModule, loadChainModules } from './chain-module.ts'
import { toBigInt } from './integer-amounts.ts'
import { getSendableBalance } from './reading/chain-balances.ts'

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
  const type = hooks.computeIntentType?.(transaction) ?? getDefaultIntentType(mode)
  const isStaking = stakingTypes.has(type) || stakingModes.has(mode ?? '')
  const intent: Intent = {
    intentType: isStaking ? 'staking' : 'transaction',
    type,
    sender: account.freshAddress,
    senderPublicKey: hooks.addressLookup ? account.seedIdentifier : account.xpub,
    recipient,
    amount: computeAmount(module, account, transaction),
    useAllAmount,
    asset: await getAsset(module, account, transaction),
    memo: hooks.buildIntentMemo?.(transaction) ?? getTextMemo(transaction),
    ...(nonce !== undefined && nonce >= 0 && { sequence: BigInt(nonce) }),
    ...(isStaking && { mode }),
    ...(valAddress && { valAddress }),
    ...(valId && { valId }),
    ...(dstValAddress && { dstValAddress }),
    ...(withdrawId && { withdrawId }),
    ...changes,
  }
  // The data of a token transfer holds the amount, so it comes last.
  const data = hooks.buildIntentData?.(transaction, account)
  return { ...intent, data: data ?? (await api.craftTransactionData(context, intent)) }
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

/** Sending everything: all of a token, and of a coin what the fee leaves. */
function computeAmount(
  { hooks }: ChainModule,
  account: Account,
  transaction: GenericTransaction,
): bigint {
  const { amount, subAccountId, useAllAmount } = transaction
  if (!useAllAmount) return toBigInt(amount)
  if (subAccountId) {
    const subAccount = subAccountById(account, subAccountId)
    return subAccount ? toBigInt(getSendableBalance(subAccount)) : 0n
  }
  const fee = getFees({ hooks }, transaction)?.value ?? 0n
  const sendable = toBigInt(getSendableBalance(account)) - fee
  return sendable > 0n ? sendable : 0n
}

/** The fees that the transaction carries by now. */
export function getFees({ hooks }: Pick<ChainModule, 'hooks'>, transaction: GenericTransaction) {
  if (hooks.feesOf) return hooks.feesOf(transaction)
  const { customFees, fees } = transaction
  return customFees ?? (fees ? { value: toBigInt(fees) } : undefined)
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

function getTextMemo({ memoType, memoValue }: GenericTransaction): Intent['memo'] {
  return memoType && memoValue
    ? { type: 'string', kind: memoType, value: memoValue }
    : { type: 'none' }
}
