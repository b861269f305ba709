import { AbiCoder, hexlify, id, toBigInt, ZeroAddress } from 'ethers'
import { afterEach, expect, test, vi } from 'vitest'
import { configDefaults } from '../../chains.ts'
import type { EvmCurrencyConfig } from '../../config.ts'
import { enrichRewardOperationsValue } from '../../history/reward-amounts.ts'
import type { EvmIntent, StakingOperation } from '../../intent.ts'
import { answerCalls } from '../../testing/answer-calls.ts'
import { fetchMonadStakes } from '../reads/monad-stakes.ts'
import { fetchSeiRedelegations } from '../reads/sei-redelegations.ts'
import { fetchStakes } from '../reads/staking-reads.ts'
import { buildStakingCall } from './staking-call.ts'
import { detectStakingOperationType } from './staking-history.ts'

const logger = vi.fn()
const sender = `0x${'1'.repeat(40)}`
const validator = `0x${'2'.repeat(40)}`
const COIN = 10n ** 18n

function configOf(currencyId: string, changes: object = {}): EvmCurrencyConfig {
  const config = configDefaults[`config_currency_${currencyId}`] as EvmCurrencyConfig
  const node = { type: 'external' as const, uri: 'http://node.test/', retries: 0 }
  return { ...config, node, ...changes }
}
const intentOf = (mode: StakingOperation, changes: Partial<EvmIntent>): EvmIntent => ({
  intentType: 'staking',
  type: 'send-eip1559',
  sender,
  recipient: sender,
  amount: COIN,
  asset: { type: 'native' },
  mode,
  ...changes,
})
const call = (currencyId: string, mode: StakingOperation, changes: Partial<EvmIntent>) =>
  buildStakingCall(configOf(currencyId), intentOf(mode, changes), logger)

afterEach(() => void vi.unstubAllGlobals())

// The selectors that Monad's documentation prints, and the functions that Sei's does.
const monad = '0x0000000000000000000000000000000000001000'
const sei = '0x0000000000000000000000000000000000001005'
const from = { valAddress: 'seivaloper1a' }
test.each<[string, StakingOperation, Partial<EvmIntent>, string, string, unknown[], bigint]>([
  ['monad', 'delegate', { valId: '7' }, monad, '0x84994fec', [7n], COIN],
  ['monad', 'undelegate', { valId: '7', withdrawId: '3' }, monad, '0x5cf41514', [7n, COIN, 3n], 0n],
  ['monad', 'withdraw', { valId: '7', withdrawId: '255' }, monad, '0xaed2ee73', [7n, 255n], 0n],
  ['monad', 'claimReward', { valId: '7' }, monad, '0xa76e2ca5', [7n], 0n],
  ['monad', 'compoundReward', { valId: '7' }, monad, '0xb34fea67', [7n], 0n],
  // Its contracts refuse coins that they cannot count.
  [
    'sei_evm',
    'delegate',
    { ...from, amount: COIN + 1n },
    sei,
    'delegate(string)',
    ['seivaloper1a'],
    COIN,
  ],
  [
    'sei_evm',
    'undelegate',
    from,
    sei,
    'undelegate(string,uint256)',
    ['seivaloper1a', 1_000_000n],
    0n,
  ],
  [
    'sei_evm',
    'redelegate',
    { ...from, dstValAddress: 'seivaloper1b' },
    sei,
    'redelegate(string,string,uint256)',
    ['seivaloper1a', 'seivaloper1b', 1_000_000n],
    0n,
  ],
])('%s: %s calls the right function', async (chain, mode, changes, to, name, args, value) => {
  const types = { 7: 'uint64', 255: 'uint8', 3: 'uint8' } as Record<string, string>
  const { data, ...rest } = await call(chain, mode, changes)
  expect(rest).toEqual({ to, value })
  const hex = hexlify(data)
  const selector = name.startsWith('0x') ? name : id(name).slice(0, 10)
  expect(hex.slice(0, 10)).toBe(selector)
  const inputs = args.map(one =>
    typeof one === 'string' ? 'string' : (types[String(one)] ?? 'uint256'),
  )
  expect(`0x${hex.slice(10)}`).toBe(AbiCoder.defaultAbiCoder().encode(inputs, args))
  const { chainId } = configOf(chain)
  expect(detectStakingOperationType(chainId, to, selector.toUpperCase())).toBeTruthy()
  expect(detectStakingOperationType(chainId, ZeroAddress, selector)).toBeUndefined()
})

test.each<[string, StakingOperation, Partial<EvmIntent>, string]>([
  ['somnia', 'delegate', {}, 'Unsupported staking currency: Somnia'],
  ['monad', 'redelegate', { valId: '7' }, 'Unsupported transaction type for Monad: redelegate'],
  ['monad', 'delegate', {}, 'Monad staking requires valId'],
  ['monad', 'withdraw', { valId: '7' }, 'Monad withdraw requires withdrawId'],
  ['sei_evm', 'delegate', {}, 'Sei staking requires valAddress'],
  ['zero_gravity', 'delegate', {}, '0G staking requires valAddress'],
  [
    'zero_gravity',
    'undelegate',
    { valAddress: validator, shares: 999_999_999n },
    '0G undelegate requires shares',
  ],
])('%s: %s without what it needs is refused', async (chain, mode, changes, message) => {
  await expect(call(chain, mode, changes)).rejects.toThrow(message)
})

test('a Monad validator owes from one slot for each taking back', async () => {
  const used = new Set(Array.from({ length: 256 }, (_, slot) => slot))
  answerCalls({
    'getWithdrawalRequest(uint64,address,uint8) returns (uint256,uint256,uint64)': (...args) => {
      const slot = Number(args[2])
      return slot === 5 ? new Error() : [0n, 0n, used.has(slot) ? 9n : 0n]
    },
  })
  const undelegate = async () => {
    const { data } = await call('monad', 'undelegate', { valId: '7' })
    return data.at(-1)
  }
  await expect(undelegate()).rejects.toThrow('No free Monad withdraw slot')
  used.delete(200)
  expect(await undelegate()).toBe(200)
  used.delete(6)
  expect(await undelegate()).toBe(6)
})

test('Monad: a stake that the chain lists and does not tell is not taken for none', async () => {
  answerCalls({
    'getDelegations(address,uint64) returns (bool,uint64,uint64[])': () => [true, 0, [7]],
  })
  const reading = fetchStakes(configOf('monad'), sender, logger, async () => [])
  await expect(reading).rejects.toThrow('execution reverted')
})

test('Monad: coins on their way back cannot hide behind a refusal', async () => {
  const refused = new Set([5])
  const owed = new Map([[7, COIN]])
  answerCalls({
    'getDelegations(address,uint64) returns (bool,uint64,uint64[])': () => [true, 0, []],
    'getDelegator(uint64,address) returns (uint256,uint256,uint256,uint256,uint256,uint64,uint64)':
      () => [0n, 0n, 0n, 0n, 0n, 0n, 0n],
    'getWithdrawalRequest(uint64,address,uint8) returns (uint256,uint256,uint64)': (...args) => {
      const slot = Number(args[2])
      return refused.has(slot) ? new Error() : [owed.get(slot) ?? 0n, 0n, 0n]
    },
  })
  const read = () => fetchMonadStakes(configOf('monad'), sender, logger, ['7'])
  await expect(read()).rejects.toMatchObject({ name: 'UnexpectedHttpAnswer' })
  // Some nodes refuse all that is unused.
  for (let slot = 0; slot < 256; slot++) if (!owed.has(slot)) refused.add(slot)
  expect(await read()).toMatchObject([{ amount: COIN, details: { withdrawId: 7 } }])
})

test('Monad: a reward that the node does not tell stops no history, and is asked for again', async () => {
  vi.stubGlobal('fetch', async () => Response.json({}, { status: 403 }))
  const reward = { type: 'REWARD', value: 0n, tx: { hash: '0x1' }, senders: [sender] }
  const page = { lastCoinOperations: [reward], lastInternalOperations: [] } as never
  const { lastCoinOperations } = await enrichRewardOperationsValue(configOf('monad'), page, logger)
  expect(lastCoinOperations).toEqual([{ ...reward, isUnfinished: true }])
})

// What the amount converts to, and what of 10 billion shares is then taken back.
const ALL = 10_000_000_000n
test.each<[string, Partial<EvmIntent>, bigint, bigint | string]>([
  ['a part', {}, 4_000_000_000n, 4_000_000_000n],
  ['all but a share that rounding lost', {}, ALL - 1n, ALL],
  ['everything', { useAllAmount: true, amount: 0n }, 0n, ALL],
  ['too little to be a share', { amount: 1n }, 0n, 'shares below 0G contract minimum'],
  ['less than the contract gives back', {}, 999_999_999n, 'shares below 0G contract minimum'],
  ['more than there is', {}, ALL + 1n, 'exceeds delegated shares'],
])('0G gives back %s', async (_what, changes, converted, expected) => {
  answerCalls({
    'getDelegation(address) returns (address,uint256)': owner => [owner, ALL],
    'convertToShares(uint256) returns (uint256)': () => [converted],
    'withdrawalFeeInGwei() returns (uint96)': () => [2n],
    'tokens() returns (uint256)': () => [30n * COIN],
    'delegatorShares() returns (uint256)': () => [3n * ALL],
  })
  const calling = call('zero_gravity', 'undelegate', { valAddress: validator, ...changes })
  if (typeof expected === 'string') return expect(calling).rejects.toThrow(expected)
  const { to, value, data } = await calling
  expect({ to, value }).toEqual({ to: validator, value: 2_000_000_000n })
  expect(toBigInt(data.slice(-32))).toBe(expected)

  const paid = { type: 'DELEGATE', recipients: [validator] } as never
  const config = configOf('zero_gravity')
  const stakes = await fetchStakes(config, sender, logger, async () => [paid, paid])
  expect(stakes).toMatchObject([
    { delegate: validator, amount: 10n * COIN, details: { shares: ALL } },
  ])
})

test('0G: a contract that only calls itself a validator cannot take coins as its fee', async () => {
  answerCalls({
    'getDelegation(address) returns (address,uint256)': owner => [owner, ALL],
    'withdrawalFeeInGwei() returns (uint96)': () => [500n * 10n ** 9n],
  })
  const calling = call('zero_gravity', 'undelegate', { valAddress: validator, useAllAmount: true })
  await expect(calling).rejects.toThrow('asks too much')
})

test('Sei: stakes, rewards and what is on its way back', async () => {
  const soon = new Date(Date.now() + 1e6).toISOString()
  const entry = { creation_height: '5', completion_time: soon, balance: '7' }
  const past = { ...entry, completion_time: '2020-01-01T00:00:00Z' }
  const base = '/cosmos/staking/v1beta1'
  const delegation = { validator_address: 'seivaloper1a' }
  const documents = {
    [`${base}/delegations/sei1me`]: {
      delegation_responses: [{ delegation, balance: { denom: 'usei', amount: '3' } }],
    },
    [`${base}/validators`]: {
      validators: [
        {
          operator_address: 'seivaloper1a',
          description: { moniker: 'Harbour' },
          commission: { commission_rates: { rate: '0.05' } },
          tokens: '9',
        },
      ],
    },
    [`${base}/delegators/sei1me/unbonding_delegations`]: {
      unbonding_responses: [{ ...delegation, entries: [entry, past] }],
    },
    [`${base}/delegators/sei1me/redelegations`]: {
      redelegation_responses: [
        {
          redelegation: { validator_src_address: 'x', validator_dst_address: 'seivaloper1a' },
          entries: [{ redelegation_entry: { completion_time: soon }, balance: '2' }],
        },
      ],
    },
    '/cosmos/distribution/v1beta1/delegators/sei1me/rewards': {
      rewards: [
        {
          ...delegation,
          reward: [
            { denom: 'usei', amount: '12.7' },
            { denom: 'x', amount: '9' },
          ],
        },
      ],
    },
  }
  const functions = {
    'getSeiAddr(address) returns (string)': () => ['sei1me'],
    'delegation(address,string) returns (tuple(tuple(uint256,string),tuple(string,uint256,uint256,string)))':
      () => [
        [
          [3n, 'usei'],
          ['sei1me', 3n, 0n, 'seivaloper1a'],
        ],
      ],
  }
  answerCalls(functions, documents)
  const config = configOf('sei_evm', { cosmosApiUri: 'http://cosmos.test/' })
  const read = () => fetchStakes(config, sender, logger, async () => [])
  expect(await read()).toMatchObject([
    {
      delegate: 'seivaloper1a',
      state: 'active',
      amount: 3n * 10n ** 12n,
      amountRewarded: 12n * 10n ** 12n,
      details: { validatorName: 'Harbour' },
    },
    { state: 'deactivating', amount: 7n * 10n ** 12n, stateUpdatedAt: new Date(soon) },
  ])
  expect(await fetchSeiRedelegations(config, sender, logger)).toMatchObject([
    { validatorDstAddress: 'seivaloper1a', completionDate: new Date(soon) },
  ])
  // Its contracts may refuse to speak for a moment. The list tells, too, and the address is known by now.
  answerCalls({ 'getSeiAddr(address) returns (string)': () => new Error() }, documents)
  expect(await read()).toMatchObject([{ amount: 3n * 10n ** 12n }, { state: 'deactivating' }])
  // Who cannot be reached has not said that nothing is staked.
  answerCalls(functions)
  await expect(read()).rejects.toMatchObject({ name: 'TalisoAPI4xx' })
})
