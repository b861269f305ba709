import { decodeAccountId, encodeAccountId, MADE_UP_TYPE } from '#core/accounts/account-id.ts'
import {
  EMPTY_BALANCE_HISTORY_CACHE,
  recomputeBalanceHistoryCaches,
} from '#core/accounts/balance-history-cache.ts'
import { makeEmptyTokenAccount } from '#core/accounts/token-accounts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getCurrencyFamily, isCurrencySupported } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import { getNewAccountModes } from '#core/derivation/derivation-modes.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import type { Account, AccountLike, TokenAccount } from '#core/model/account.ts'
import type { MockAccount, MockRandom } from '#core/model/coin-module-descriptor.ts'
import type { Operation } from '#core/model/operation.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { createSeededRandom, randomHex } from './seeded-random.ts'

const DAY = 24 * 60 * 60 * 1000
const BLOCK_TIME = 15 * 60 * 1000
const BLOCK_HEIGHT = 800_000

export type MockAccountOptions = {
  currency: CryptoCurrency
  operationsSize?: number
  /** The number of the account below its seed. */
  index?: number
}

/** An account that nobody owns. One seed id always gives the same one. */
export async function generateMockAccount(
  seedId: string,
  { currency, operationsSize = 20, index = 0 }: MockAccountOptions,
): Promise<Account> {
  const random = createSeededRandom(`${seedId} ${currency.id}`)
  const empty = makeEmptyAccount(currency, index, random)
  const account = withHistory(empty, operationsSize, random)
  const mock = await loadMockAccountModule(currency)
  return mock?.genAccountEnhanceOperations?.(account, random) ?? account
}

export function generateMockTokenAccount(
  index: number,
  account: Account,
  token: TokenCurrency,
): TokenAccount {
  const random = createSeededRandom(`${account.id} ${index}`)
  return withHistory(makeEmptyTokenAccount(account, token), 1 + random.nextInt(10), random)
}

export async function loadMockAccountModule(
  currency: CryptoCurrency,
): Promise<MockAccount | undefined> {
  if (!isCurrencySupported(currency)) return undefined
  return loadCoinModulePart(getCurrencyFamily(currency), 'loadMockAccount')
}

function makeEmptyAccount(currency: CryptoCurrency, index: number, random: MockRandom): Account {
  const address = makeAddress(currency, random)
  const derivationMode = getNewAccountModes(currency)[0] ?? ''
  const now = new Date()
  return {
    type: 'Account',
    id: encodeAccountId({
      type: MADE_UP_TYPE,
      version: '2',
      currencyId: currency.id,
      xpubOrAddress: address,
      derivationMode,
    }),
    seedIdentifier: randomHex(random, 64),
    derivationMode,
    index,
    freshAddress: address,
    freshAddressPath: getAccountPath(currency, derivationMode, index),
    used: false,
    currency,
    blockHeight: BLOCK_HEIGHT,
    lastSyncDate: now,
    creationDate: now,
    balance: new BigNumber(0),
    spendableBalance: new BigNumber(0),
    operationsCount: 0,
    operations: [],
    pendingOperations: [],
    balanceHistoryCache: EMPTY_BALANCE_HISTORY_CACHE,
    swapHistory: [],
  }
}

/** Of the right form where a wrong one would stop the chain's own code. */
function makeAddress(currency: CryptoCurrency, random: MockRandom): string {
  return currency.ethereumLikeInfo ? `0x${randomHex(random, 40)}` : randomHex(random, 34)
}

/** Payments in and out, of which none spends more than there is. */
function withHistory<Holder extends AccountLike>(
  holder: Holder,
  size: number,
  random: MockRandom,
): Holder {
  if (size === 0) return holder
  const currency = holder.type === 'Account' ? holder.currency : holder.token
  const payment = 10 ** ((currency.units[0]?.magnitude ?? 0) + 1)
  const now = Date.now()
  const operations: Operation[] = []
  let balance = new BigNumber(0)
  for (let age = size; age > 0; age--) {
    const value = new BigNumber(payment).times(random.next()).integerValue().plus(1)
    const isSpending = balance.gt(value) && random.next() < 0.4
    const date = new Date(now - (age - random.next()) * DAY)
    operations.unshift(
      makeOperation(holder, { type: isSpending ? 'OUT' : 'IN', value, date }, random),
    )
    balance = isSpending ? balance.minus(value) : balance.plus(value)
  }
  const filled: Holder = {
    ...holder,
    balance,
    spendableBalance: balance,
    operations,
    operationsCount: size,
    creationDate: operations.at(-1)?.date ?? holder.creationDate,
    ...(holder.type === 'Account' && { used: true }),
  }
  return { ...filled, balanceHistoryCache: recomputeBalanceHistoryCaches(filled, now) }
}

function makeOperation(
  holder: AccountLike,
  movement: Pick<Operation, 'type' | 'value' | 'date'>,
  random: MockRandom,
): Operation {
  const hash = randomHex(random, 64)
  const own = decodeAccountId(holder.type === 'Account' ? holder.id : holder.parentId).xpubOrAddress
  const other = randomHex(random, 40)
  const isIncoming = movement.type === 'IN'
  return {
    ...movement,
    id: encodeOperationId(holder.id, hash, movement.type),
    hash,
    accountId: holder.id,
    fee: movement.value.times(0.01).integerValue(),
    senders: [isIncoming ? other : own],
    recipients: [isIncoming ? own : other],
    blockHeight: BLOCK_HEIGHT - Math.ceil((Date.now() - movement.date.getTime()) / BLOCK_TIME),
    blockHash: randomHex(random, 64),
    extra: {},
  }
}
