import { utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getNearAccountPositions, getNearBalanceSummary, nearSerialization } from './account.ts'
import { isValidNearAddress } from './address.ts'
import { nearApi } from './coin-api.ts'

const NEAR = 10n ** 24n
const address = 'ab'.repeat(32)
const infra = { API_NEAR_PRIVATE_NODE: 'http://node', API_NEARBLOCKS_INDEXER: 'http://indexer' }
const context: CoinApiContext = {
  currencyId: 'near',
  config: async () => ({ infra }),
  logger: () => undefined,
}

/** By the path at the indexer, or what the node is asked. */
let answers: Record<string, unknown>

beforeEach(() => {
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    const { pathname } = new URL(String(input))
    const { method, params } = init?.body ? JSON.parse(String(init.body)) : {}
    if (method === 'status') return Response.json({ result: { chain_id: 'mainnet' } })
    const answer = answers[method ? (params.request_type ?? method) : pathname]
    return Response.json(answer)
  })
})
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['alice.near', true],
  ['a-b_c.x.near', true],
  [address, true],
  ['alice', false],
  ['Alice.near', false],
  ['a..b', false],
  ['a-.b', false],
  ['.near', false],
  [address.slice(1), false],
  [address.toUpperCase(), false],
])('%s is an account’s id: %s', (id, isValid) => {
  expect(isValidNearAddress(id)).toBe(isValid)
})

test('only calls of the account’s own pools are stakes', async () => {
  const address = 'cd'.repeat(32)
  const describe = (hash: string, signer: string, receiver: string, method: string | null) => ({
    transaction_hash: hash,
    signer_account_id: signer,
    receiver_account_id: receiver,
    block_timestamp: '1767225600000000000',
    block: { block_hash: 'b', block_height: 100 },
    actions: [{ method }],
    actions_agg: { deposit: 1e24 },
    outcomes_agg: { transaction_fee: '5' },
    outcomes: { status: true },
  })
  answers = {
    [`/v3/kitwallet/staking-deposits/${address}`]: [{ validator_id: 'pool.near' }],
    [`/v3/accounts/${address}/txns`]: {
      data: [
        describe('1', address, 'pool.near', 'unstake_all'),
        describe('2', address, 'vault.near', 'withdraw'),
        describe('3', 'pool.near', address, 'withdraw'),
        { ...describe('4', address, 'x.near', null), block: { block_height: 9 } },
      ],
      meta: { next_page: 'more' },
    },
  }
  const { items, next } = await nearApi.listOperations(context, address, { minHeight: 10 })
  expect(items.map(({ type }) => type)).toEqual(['UNSTAKE', 'OUT', 'IN'])
  expect(items[2]?.value).toBe(NEAR)
  expect(next).toBeUndefined()
})

test('a node that does not tell the price of storage stops no account', async () => {
  answers = {
    [`/v3/kitwallet/staking-deposits/${address}`]: [],
    view_account: { result: { amount: String(5n * NEAR), storage_usage: 1000, block_hash: 'b' } },
    EXPERIMENTAL_protocol_config: { error: { code: -32601, message: 'Method not found' } },
  }
  const [balance] = await nearApi.getBalance(context, address)
  expect(balance).toMatchObject({ value: 5n * NEAR, locked: 10n ** 22n })
})

test.each([
  [182, 0n],
  [770, 0n],
  [771, 771n * 10n ** 19n],
])('an account of %i bytes holds back %s', async (storage_usage, locked) => {
  const cost = { send_not_sir: 1, execution: 1 }
  const account = { amount: String(5n * NEAR), storage_usage, block_hash: 'b' }
  answers = {
    [`/v3/kitwallet/staking-deposits/${address}`]: [],
    view_account: { result: account },
    EXPERIMENTAL_protocol_config: {
      result: {
        runtime_config: {
          storage_amount_per_byte: String(10n ** 19n),
          transaction_costs: {
            action_receipt_creation_config: cost,
            action_creation_config: {
              create_account_cost: cost,
              transfer_cost: cost,
              add_key_cost: { full_access_cost: cost },
            },
          },
        },
      },
    },
  }
  const [balance] = await nearApi.getBalance(context, address)
  expect(balance).toMatchObject({ value: 5n * NEAR, locked })
})

test('a new stake counts after a restart, too, though the indexer lists its pool later', async () => {
  const address = 'ef'.repeat(32)
  const held = { staked_balance: String(4n * NEAR), unstaked_balance: '0', can_withdraw: true }
  answers = {
    [`/v3/kitwallet/staking-deposits/${address}`]: [],
    view_account: { result: { amount: String(NEAR), storage_usage: 182, block_hash: 'b' } },
    call_function: { result: { result: [...utf8ToBytes(JSON.stringify(held))] } },
  }
  const account = makeTestAccount(address, { currency: getCryptoCurrencyById('near') })
  const raw = { pendingOperations: [{ type: 'STAKE', recipients: ['pool.near'] }] }
  nearSerialization.assignFromAccountRaw?.(raw as never, { ...account, freshAddress: address })
  const [balance] = await nearApi.getBalance(context, address)
  expect(balance).toMatchObject({ value: 5n * NEAR, locked: 4n * NEAR })
})

test.each([
  ['CompilationError(CodeDoesNotExist { account_id: "pool.near" })', 1n],
  ['MethodResolveError(MethodNotFound)', 1n],
  ['HostError(GuestPanic { panic_msg: "busy" })', undefined],
])('a pool whose contract answers "%s"', async (error, value) => {
  const address = 'aa'.repeat(32)
  answers = {
    [`/v3/kitwallet/staking-deposits/${address}`]: [{ validator_id: 'pool.near' }],
    view_account: { result: { amount: '1', storage_usage: 182, block_hash: 'b' } },
    call_function: { result: { error, logs: [], block_height: 5, block_hash: 'b' } },
  }
  const reading = Promise.resolve(nearApi.getBalance(context, address))
  if (value) expect((await reading)[0]).toMatchObject({ value, locked: 0n })
  // A stake that is there must not read 0.
  else await expect(reading).rejects.toThrow('pool.near does not answer')
})

test.each([
  ['TIMEOUT_ERROR', undefined, 'NetworkDown'],
  ['INVALID_TRANSACTION', { InvalidNonce: { tx_nonce: 1, ak_nonce: 1 } }, 'UsedNonceError'],
  ['INVALID_TRANSACTION', 'Expired', 'TransactionExpired'],
  ['INVALID_TRANSACTION', { NotEnoughBalance: {} }, 'Error'],
])('the node’s answer %s %o means %s', async (name, InvalidTxError, error) => {
  const data = InvalidTxError && { TxExecutionError: { InvalidTxError } }
  answers = { send_tx: { error: { code: -32000, message: 'Server error', cause: { name }, data } } }
  const signed = base64.encode(new Uint8Array(200))
  await expect(nearApi.broadcast(context, signed)).rejects.toMatchObject({ name: error })
})

test('what older versions stored of stakes is still known', () => {
  const currency = getCryptoCurrencyById('near')
  const account: Account = makeTestAccount(address, { currency })
  account.balance = new BigNumber(20)
  account.spendableBalance = new BigNumber(4)
  const position = { validatorId: 'pool.near', staked: '12', pending: '0', available: '3' }
  const raw = { nearResources: { stakingPositions: [position] } }
  nearSerialization.assignFromAccountRaw?.(raw as never, account)
  expect(getNearAccountPositions(account)).toEqual([
    {
      validatorId: 'pool.near',
      staked: new BigNumber(12),
      pending: new BigNumber(0),
      available: new BigNumber(3),
    },
  ])
  expect(getNearBalanceSummary(account).storageUsageBalance.toFixed()).toBe('1')
})
