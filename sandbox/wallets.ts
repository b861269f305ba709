import { hexToBytes } from '@noble/hashes/utils.js'
import { HDKey } from '@scure/bip32'
import { encodeAccountID } from 'ripple-address-codec'
import { encodeAddress } from '#coins/bitcoin/address/address-forms.ts'
import { currencyNetworks } from '#coins/bitcoin/address/currency-networks.ts'
import type { Destination } from '#coins/bitcoin/address/output-script.ts'
import { encodeAccountId } from '#core/accounts/account-id.ts'
import { recomputeBalanceHistoryCaches } from '#core/accounts/balance-history-cache.ts'
import { fromHoldingRaw, readOperations } from '#core/accounts/stored-form/holding-raw.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { BalanceHistoryCache } from '#core/model/balance-history.ts'
import type { OperationRaw } from '#core/model/operation.ts'
import { secp256k1Key } from './device/test-keys.ts'
import { hashOf } from './services/hash.ts'
import { seededNumber } from './services/seeded-number.ts'
import { type OwnAddresses, TransactionLog } from './transaction-log.ts'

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

/** Of each branch, beside the first one. They take turns. */
const ADDRESSES = 5

type Identity = Pick<
  AccountRaw,
  'xpub' | 'seedIdentifier' | 'freshAddress' | 'freshAddressPath'
> & {
  /** Where an account has many. */
  addresses?: OwnAddresses
}

type Kind = {
  currencyId: string
  name: string
  derivationMode: string
  /** What one typical payment moves, and its fee, in the smallest unit. */
  payment: number
  fee: number
  identify(index: number): Identity
  addressFrom(keyHash: Uint8Array): string
}

const segwit = (coin: number) => ({
  derivationMode: 'native_segwit',
  account: [84, coin],
  destination: (program: Uint8Array): Destination => ({ type: 'witness', version: 0, program }),
})
const legacy = (coin: number) => ({
  derivationMode: '',
  account: [44, coin],
  destination: (hash: Uint8Array): Destination => ({ type: 'keyHash', hash }),
})

const kinds: Kind[] = [
  bitcoinLike('bitcoin', 'Bitcoin', segwit(0), { payment: 2e6, fee: 1_400 }),
  xrp(),
  bitcoinLike('litecoin', 'Litecoin', segwit(2), { payment: 12e8, fee: 2_000 }),
  bitcoinLike('dogecoin', 'Dogecoin', legacy(3), { payment: 4e11, fee: 2e7 }),
]

function bitcoinLike(
  currencyId: string,
  name: string,
  { derivationMode, account, destination }: ReturnType<typeof segwit>,
  amounts: Pick<Kind, 'payment' | 'fee'>,
): Kind {
  const network = currencyNetworks[currencyId]
  if (!network) throw new Error(`${currencyId} is no chain of the Bitcoin family`)
  const addressFrom = (keyHash: Uint8Array) => encodeAddress(destination(keyHash), network) ?? ''
  return {
    currencyId,
    name,
    derivationMode,
    ...amounts,
    addressFrom,
    identify: index => {
      const { node } = secp256k1Key([...account, index].map(level => level + HARDENED))
      const { chainCode, publicKey, depth, parentFingerprint } = node
      if (!chainCode || !publicKey) throw new Error('a derived key is complete')
      const own = { chainCode, publicKey, depth, parentFingerprint, index: node.index }
      const xpub = new HDKey({ ...own, versions: network.bip32 }).publicExtendedKey
      const listBranch = (branch: number) => {
        const parent = node.deriveChild(branch)
        return Array.from({ length: ADDRESSES + 1 }, (_, index) =>
          addressFrom(keyHashOf(parent.deriveChild(index))),
        )
      }
      const addresses: OwnAddresses = [listBranch(0), listBranch(1)]
      return {
        xpub,
        seedIdentifier: xpub,
        freshAddress: addresses[0][0] ?? '',
        freshAddressPath: `${[...account, index].map(level => `${level}'`).join('/')}/0/0`,
        addresses,
      }
    },
  }
}

function xrp(): Kind {
  const addressFrom = (keyHash: Uint8Array) => encodeAccountID(keyHash)
  return {
    currencyId: 'ripple',
    name: 'XRP',
    derivationMode: '',
    payment: 9e7,
    fee: 12,
    addressFrom,
    identify: index => {
      const { node } = secp256k1Key([...[44, 144, index].map(level => level + HARDENED), 0, 0])
      const address = addressFrom(keyHashOf(node))
      return {
        seedIdentifier: address,
        freshAddress: address,
        freshAddressPath: `44'/144'/${index}'/0/0`,
      }
    },
  }
}

function keyHashOf({ pubKeyHash }: HDKey): Uint8Array {
  if (!pubKeyHash) throw new Error('a derived key is complete')
  return pubKeyHash
}

/** In the form in which the database keeps them under the key `accounts`. */
export function makeStoredAccounts(
  { accounts, operationsEach }: WalletSize,
  now = Date.now(),
): StoredAccount[] {
  return Array.from({ length: accounts }, (_, position) => ({
    data: makeAccount(position, operationsEach, now),
    version: STORED_VERSION,
  }))
}

function makeAccount(position: number, operationsCount: number, now: number): AccountRaw {
  const kind = kinds[position % kinds.length] as Kind
  const index = Math.floor(position / kinds.length)
  const { addresses, ...identity } = kind.identify(index)
  const log = addresses && operationsCount > 0 ? new TransactionLog(addresses) : undefined
  const { currencyId, derivationMode } = kind
  const id = encodeAccountId({
    type: 'js',
    version: '2',
    currencyId,
    xpubOrAddress: identity.xpub ?? identity.freshAddress,
    derivationMode,
  })
  const account: AccountRaw = {
    ...identity,
    ...makeHolding(kind, id, operationsCount, now, log),
    derivationMode,
    index,
    used: operationsCount > 0,
    currencyId,
    blockHeight: BLOCK_HEIGHT,
    lastSyncDate: new Date(now).toISOString(),
    name: `${kind.name} ${index + 1}`,
  }
  const synced = log?.addTo(account) ?? account
  return { ...synced, balanceHistoryCache: makeBalanceHistory(synced, now) }
}

function makeBalanceHistory(raw: AccountRaw, now: number): BalanceHistoryCache {
  const operations = readOperations(raw, {})
  const account = { ...fromHoldingRaw(raw, {}), operations } as AccountLike
  return recomputeBalanceHistoryCaches(account, now)
}

/** Walks the history forwards, so that no account ever spends what it does not have. */
function makeHolding(
  { addressFrom, payment, fee }: Kind,
  id: string,
  count: number,
  now: number,
  log?: TransactionLog,
) {
  const addressOf = (hash: string) => addressFrom(hexToBytes(hash.slice(0, 40)))
  const own = addressOf(hashOf(id))
  const operations: OperationRaw[] = []
  let balance = 0n
  for (let position = 0; position < count; position++) {
    const hash = hashOf(`${id} ${position}`)
    const size = BigInt(Math.round(payment * (1.05 + seededNumber(id, position))))
    const isSpending = balance > size + BigInt(fee) && seededNumber(hash, 0) > 0
    const value = isSpending ? size + BigInt(fee) : size
    const age = (HISTORY * (count - position)) / (count + 1)
    const other = addressOf(hash)
    const date = new Date(now - age).toISOString()
    const height = BLOCK_HEIGHT - Math.round(age / BLOCK_MILLISECONDS)
    const entry = {
      hash,
      value: size,
      other,
      block: { height, hash: hashOf(`${height}`), time: date },
    }
    if (isSpending) log?.spend(entry, BigInt(fee))
    else log?.receive(entry)
    balance += isSpending ? -value : value
    operations.push({
      id: `${id}-${hash}-${isSpending ? 'OUT' : 'IN'}`,
      hash,
      type: isSpending ? 'OUT' : 'IN',
      accountId: id,
      date,
      value: String(value),
      fee: String(fee),
      senders: [isSpending ? own : other],
      recipients: [isSpending ? other : own],
      blockHeight: height,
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
