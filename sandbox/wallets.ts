import { bech32 } from '@scure/base'
import { encodeAccountId, encodeTokenAccountId } from '#core/accounts/account-id.ts'
import type { AccountRaw, TokenAccountRaw } from '#core/model/account-raw.ts'
import type { OperationRaw } from '#core/model/operation.ts'
import { addressOf } from './device/ethereum-address.ts'
import { secp256k1Key } from './device/test-keys.ts'
import { hashOf } from './services/hash.ts'
import { seededNumber } from './services/seeded-number.ts'

export type StoredAccount = { data: AccountRaw; version: number }
type WalletSize = { accounts: number; operationsEach: number }

/** The wallets for benches and screen checks. */
export const walletSizes = {
  none: { accounts: 0, operationsEach: 0 },
  one: { accounts: 1, operationsEach: 40 },
  large: { accounts: 200, operationsEach: 500 },
} satisfies Record<string, WalletSize>

const STORED_VERSION = 3
const HARDENED = 0x80000000
const DAY = 24 * 3_600_000
const HISTORY = 2 * 365 * DAY
const BLOCK_MILLISECONDS = 600_000
const BLOCK_HEIGHT = 800_000

type Kind = {
  currencyId: string
  name: string
  derivationMode: string
  /** What one typical payment moves, and its fee, in the smallest unit. */
  payment: number
  fee: number
  identify(
    index: number,
  ): Pick<AccountRaw, 'xpub' | 'seedIdentifier' | 'freshAddress' | 'freshAddressPath'>
  tokens?: { id: string; payment: number }[]
  addressFrom(hash: string): string
}

const bitcoin: Kind = {
  currencyId: 'bitcoin',
  name: 'Bitcoin',
  derivationMode: 'native_segwit',
  payment: 2_000_000,
  fee: 1_400,
  identify: index => {
    const { node } = secp256k1Key([84, 0, index].map(level => level + HARDENED))
    const address = node.deriveChild(0).deriveChild(0)
    return {
      xpub: node.publicExtendedKey,
      seedIdentifier: node.publicExtendedKey,
      freshAddress: segwitAddress(address.pubKeyHash ?? new Uint8Array(20)),
      freshAddressPath: `84'/0'/${index}'/0/0`,
    }
  },
  addressFrom: hash => segwitAddress(Uint8Array.from(Buffer.from(hash.slice(0, 40), 'hex'))),
}

const ethereum: Kind = {
  currencyId: 'ethereum',
  name: 'Ethereum',
  derivationMode: '',
  payment: 5e16,
  fee: 4e14,
  identify: index => {
    const { node } = secp256k1Key([44 + HARDENED, 60 + HARDENED, HARDENED, 0, index])
    const address = `0x${addressOf(node.publicKey ?? new Uint8Array())}`
    return {
      seedIdentifier: address,
      freshAddress: address,
      freshAddressPath: `44'/60'/0'/0/${index}`,
    }
  },
  tokens: [{ id: 'ethereum/erc20/usd__coin', payment: 120_000_000 }],
  addressFrom: hash => `0x${hash.slice(0, 40)}`,
}

/** In the form in which the database keeps them under the key `accounts`. */
export function makeStoredAccounts(
  { accounts, operationsEach }: WalletSize,
  now = Date.now(),
): StoredAccount[] {
  return Array.from({ length: accounts }, (_, position) => ({
    data: makeAccount([bitcoin, ethereum], position, operationsEach, now),
    version: STORED_VERSION,
  }))
}

function makeAccount(
  kinds: Kind[],
  position: number,
  operationCount: number,
  now: number,
): AccountRaw {
  const kind = kinds[position % kinds.length] ?? bitcoin
  const index = Math.floor(position / kinds.length)
  const identity = kind.identify(index)
  const { currencyId, derivationMode, tokens = [] } = kind
  const key = identity.xpub ?? identity.freshAddress
  const id = encodeAccountId({
    type: 'js',
    version: '2',
    currencyId,
    xpubOrAddress: key,
    derivationMode,
  })
  const tokenShare = Math.floor(operationCount / (tokens.length + 1))
  return {
    ...identity,
    ...makeHolding(kind, id, operationCount - tokenShare * tokens.length, now, kind),
    derivationMode,
    index,
    used: operationCount > 0,
    currencyId,
    blockHeight: BLOCK_HEIGHT,
    lastSyncDate: new Date(now).toISOString(),
    name: `${kind.name} ${index + 1}`,
    subAccounts: tokens.map((token): TokenAccountRaw => {
      const tokenAccountId = encodeTokenAccountId(id, token)
      return {
        type: 'TokenAccountRaw',
        ...makeHolding(kind, tokenAccountId, tokenShare, now, { payment: token.payment, fee: 0 }),
        parentId: id,
        tokenId: token.id,
      }
    }),
  }
}

/** Walks the history forwards, so that no account ever spends what it does not have. */
function makeHolding(
  { addressFrom }: Kind,
  id: string,
  count: number,
  now: number,
  { payment, fee }: { payment: number; fee: number },
) {
  const own = addressFrom(hashOf(id))
  const operations: OperationRaw[] = []
  let balance = 0n
  for (let position = 0; position < count; position++) {
    const hash = hashOf(`${id} ${position}`)
    const size = BigInt(Math.round(payment * (1.05 + seededNumber(id, position))))
    const isSpending = balance > size + BigInt(fee) && seededNumber(hash, 0) > 0
    const value = isSpending ? size + BigInt(fee) : size
    const age = (HISTORY * (count - position)) / (count + 1)
    const other = addressFrom(hash)
    balance += isSpending ? -value : value
    operations.push({
      id: `${id}-${hash}-${isSpending ? 'OUT' : 'IN'}`,
      hash,
      type: isSpending ? 'OUT' : 'IN',
      accountId: id,
      date: new Date(now - age).toISOString(),
      value: String(value),
      fee: String(fee),
      senders: [isSpending ? own : other],
      recipients: [isSpending ? other : own],
      blockHeight: BLOCK_HEIGHT - Math.round(age / BLOCK_MILLISECONDS),
      blockHash: null,
      extra: {},
    })
  }
  return {
    id,
    balance: String(balance),
    spendableBalance: String(balance),
    creationDate: operations[0]?.date ?? new Date(now).toISOString(),
    operationsCount: count,
    operations: operations.reverse(),
    pendingOperations: [],
  }
}

function segwitAddress(publicKeyHash: Uint8Array): string {
  return bech32.encode('bc', [0, ...bech32.toWords(publicKeyHash)])
}
