import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account, AccountLike, TokenAccount } from '#core/model/account.ts'
import type { Asset, Balance } from '#core/model/coin-api.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import type { ChainModule } from '../chain-module.ts'
import { positive, toBigInt, toBigNumber } from '../integer-amounts.ts'

type KnownAccount = Pick<Account, 'freshAddress' | 'subAccounts'>

/**
 * Syncs read the balances anew (`force`); a transaction is checked against those of the last sync,
 * so that a screen does not ask the chain at every key.
 */
export const readBalances = createAsyncCache<Parameters<typeof fetchBalances>, Balance[]>(
  fetchBalances,
  nameAccount,
  { ttl: 2 * 60 * 1000, max: 1000 },
)

/** Those that were told last, however long ago. */
const latestBalances = new Map<string, Balance[]>()

/**
 * To check a transaction against. It needs only a few of the answers: while a service is away, those of the
 * last sync count, and the chain refuses what is too much.
 */
export async function recallBalances(module: ChainModule, account: Account): Promise<Balance[]> {
  try {
    // New tokens are nothing that it could spend: no search of the whole past.
    return await readBalances(module, account, account.blockHeight)
  } catch (error) {
    const known = latestBalances.get(nameAccount(module, account))
    // A payment would go out on the other chain.
    if (!known || isErrorNamed(error, 'WrongChainNode')) throw error
    return known
  }
}

function nameAccount({ currency }: ChainModule, { freshAddress }: KnownAccount): string {
  return `${currency.id} ${freshAddress}`
}

async function fetchBalances(
  module: ChainModule,
  account: KnownAccount,
  fromHeight = 0,
  /** Beside those that the account has had, and what a search finds. */
  otherAssets: Asset[] = [],
): Promise<Balance[]> {
  const { api, context, hooks } = module
  const options = hooks.balanceOptions && {
    ...hooks.balanceOptions,
    // Also when all is read anew: a search that misses one would take its balance away.
    knownAssets: [...listKnownAssets(module, account), ...otherAssets],
    scanAssetsMinHeight: fromHeight,
  }
  const told = await api.getBalance(context, account.freshAddress, options)
  const balances = told.flatMap(one => (one.isUntold ? recallBalance(module, account, one) : [one]))
  latestBalances.set(nameAccount(module, account), balances)
  return balances
}

/** Of a token. Without a value, nobody has told it. */
export const toldBalance = (asset: Asset, value: bigint | null | undefined): Balance =>
  typeof value === 'bigint' ? { value, asset } : { value: 0n, asset, isUntold: true }

/** As the last sync knew it. A token that was not there then stays out. */
function recallBalance(module: ChainModule, account: KnownAccount, { asset }: Balance): Balance[] {
  const known = findTokenAccount(module, account, getAssetKey(asset))
  if (!known) return []
  const value = toBigInt(known.balance)
  return [{ asset, value, locked: value - toBigInt(known.spendableBalance) }]
}

const findTokenAccount = (
  { hooks }: ChainModule,
  { freshAddress, subAccounts = [] }: KnownAccount,
  assetKey: string,
): TokenAccount | undefined =>
  subAccounts.find(({ token }) => {
    const asset = hooks.getAssetFromToken?.(token, freshAddress)
    return asset && getAssetKey(asset) === assetKey
  })

/** Of the tokens that the account has had. */
export function listKnownAssets({ hooks }: ChainModule, account: KnownAccount): Asset[] {
  return (account.subAccounts ?? [])
    .map(({ token }) => hooks.getAssetFromToken?.(token, account.freshAddress))
    .filter(asset => asset !== undefined)
}

/**
 * The search for tokens can miss some that the history names. Then all are asked for by name, and the
 * past is not searched again.
 */
export async function addMissingBalances(
  module: ChainModule,
  account: KnownAccount,
  balances: Balance[],
  named: Asset[],
  height: number,
): Promise<Balance[]> {
  const asked = [...balances.map(({ asset }) => asset), ...listKnownAssets(module, account)]
  const keys = new Set(asked.map(getAssetKey))
  const isMissing = (asset: Asset) => !keys.has(getAssetKey(asset))
  if (!module.hooks.balanceOptions || !named.some(isMissing)) return balances
  return readBalances.force(module, account, height, named)
}

const MOST_TRIES = 4

/**
 * The free coins, and what is bound. Of coins that are staked between the two questions, the sum would
 * hold twice as many, or none.
 */
export async function readTogether<Free extends bigint | string | undefined, Bound>(
  readFree: () => Promise<Free>,
  readBound: () => Promise<Bound>,
): Promise<{ free: Free; bound: Bound }> {
  let free = await readFree()
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const bound = await readBound()
    const latest = await readFree()
    if (latest === free) return { free, bound }
    free = latest
  }
  throw new Error('The balance changes faster than it can be read')
}

/** The account's coins, and how many of them it can send. */
export function getNativeBalance(
  balances: Balance[],
  { hooks }: ChainModule,
): { balance: BigNumber; spendableBalance: BigNumber } {
  const native = balances.filter(({ asset }) => asset.type === 'native')
  const whole = native.find(({ stake }) => !stake)
  const parts = hooks.partitionsNativeBalance ? native : whole ? [whole] : []
  const total = parts.reduce((sum, { value }) => sum + value, 0n)
  const locked = parts.reduce((sum, { locked = 0n }) => sum + locked, 0n)
  return { balance: toBigNumber(total), spendableBalance: toBigNumber(positive(total - locked)) }
}

/** What the account's pending operations will take from the coins that it can send. */
export const getPendingAmount = ({ pendingOperations }: AccountLike): BigNumber =>
  BigNumber.sum(0, ...pendingOperations.map(getCost))

/** What a pending operation will take from the coins, or tokens, that can be sent. */
export function getCost(operation: Operation): BigNumber {
  const { type, value, fee, extra, missingSince, isCharged } = operation
  if (missingSince || isCharged) return new BigNumber(0)
  if (bindingTypes.has(type)) return value
  // What a claim brings comes later, if the account gets it at all. Its fee is gone.
  if (claimTypes.has(type) && !extra?.feeCurrencyAddress) return fee
  return BigNumber.max(0, getSignedAmount(operation).negated())
}

/** The coins still belong to the account, but cannot be sent any more. */
const bindingTypes = new Set<OperationType>(['STAKE', 'LOCK', 'BOND', 'FREEZE'])

const claimTypes = new Set<OperationType>(['REWARD', 'REWARD_PAYOUT'])

export function getSendableBalance(account: AccountLike): BigNumber {
  return BigNumber.max(0, account.spendableBalance.minus(getPendingAmount(account)))
}

/**
 * The balances without what is on its way already. When the chain's figure is no longer the one of
 * the last sync, it may hold the pending operations already.
 */
export function withoutPending(
  balances: Balance[],
  account: Account,
  module: ChainModule,
): Balance[] {
  if (!getNativeBalance(balances, module).balance.eq(account.balance)) return balances
  const pendingByAsset = new Map([['native', toBigInt(getPendingAmount(account))]])
  for (const subAccount of listTokenAccounts(account)) {
    const asset = module.hooks.getAssetFromToken?.(subAccount.token, account.freshAddress)
    if (asset) pendingByAsset.set(getAssetKey(asset), toBigInt(getPendingAmount(subAccount)))
  }
  return balances.map(entry => {
    const key = entry.asset.type === 'native' ? 'native' : getAssetKey(entry.asset)
    const pending = entry.stake ? undefined : pendingByAsset.get(key)
    if (!pending) return entry
    pendingByAsset.delete(key)
    return { ...entry, value: positive(entry.value - pending) }
  })
}

/** Contract addresses come in several spellings. */
export function getAssetKey({ assetReference = '', assetOwner = '' }: Partial<Asset>): string {
  return `${assetReference} ${assetOwner}`.toLowerCase()
}
