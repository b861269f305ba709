import { expect, test } from 'vitest'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Balance } from '#core/model/coin-api.ts'
import type { SuiIntent } from '../intent.ts'
import { validateIntent } from './validate-intent.ts'

const mist = (sui: number) => BigInt(Math.round(sui * 1e9))
const native = { type: 'native' }
const sender = `0x${'1'.repeat(64)}`
const other = `0x${'2'.repeat(64)}`
const usdc = { type: 'token', assetReference: '0xabc::usdc::USDC' }

type Case = {
  intent: Partial<SuiIntent>
  /** In SUI. */
  balance?: number
  funds?: number
  gas?: number
}

function check({ intent, balance = 5, funds = 0, gas = 0.01 }: Case) {
  const balances: Balance[] = [
    { value: mist(balance), asset: native, details: { fundsInAddressBalance: mist(funds) } },
    {
      value: mist(2),
      asset: native,
      stake: {
        uid: 'stake',
        address: sender,
        state: '',
        asset: native,
        amount: mist(2),
        actions: [],
      },
    },
    { value: 100n, asset: usdc },
  ]
  const whole = { intentType: 'transaction', type: 'send', sender, recipient: other, asset: native }
  return validateIntent(
    createCoinApiContext('sui'),
    { ...whole, amount: 0n, ...intent } as SuiIntent,
    balances,
    { customFees: { value: mist(gas / 2), parameters: { gasBudget: mist(gas) } } },
  )
}

const stake = { mode: 'delegate' }
const takeBack = { mode: 'undelegate', data: { type: 'stakedSui', id: 'stake' } }

test.each<[string, Case, Record<string, string>]>([
  ['a payment', { intent: { amount: mist(1) } }, {}],
  ['nothing', { intent: {} }, { amount: 'AmountRequired' }],
  ['more than there is', { intent: { amount: mist(4.995) } }, { amount: 'NotEnoughBalance' }],
  [
    'to itself, written otherwise',
    { intent: { amount: mist(1), recipient: '1'.repeat(64) } },
    { recipient: 'InvalidAddressBecauseDestinationIsAlsoSource' },
  ],
  [
    'to an account on another network',
    { intent: { amount: mist(1), recipient: '2'.repeat(64) } },
    { recipient: 'InvalidAddress' },
  ],
  [
    'to no address',
    { intent: { amount: mist(1), recipient: '0x2' } },
    { recipient: 'InvalidAddress' },
  ],
  ['a token', { intent: { asset: usdc, amount: 100n } }, {}],
  [
    'a token without gas',
    { intent: { asset: usdc }, balance: 0.001 },
    { amount: 'NotEnoughParentBalanceForFees' },
  ],
  ['a stake', { intent: { ...stake, amount: mist(1) } }, {}],
  [
    'a small stake',
    { intent: { ...stake, amount: mist(0.5) } },
    { amount: 'SuiStakeBelowMinimum' },
  ],
  ['all of a stake', { intent: { ...takeBack, useAllAmount: true } }, {}],
  ['all of a stake, as an amount', { intent: { ...takeBack, amount: mist(2) } }, {}],
  [
    'a part that leaves too little',
    { intent: { ...takeBack, amount: mist(1.5) } },
    { amount: 'SuiUnstakeRemainderBelowMinimum' },
  ],
  ['a small part', { intent: { ...takeBack, amount: 1n } }, { amount: 'SuiUnstakeBelowMinimum' }],
  [
    'more than staked',
    { intent: { ...takeBack, amount: mist(3) } },
    { amount: 'SuiUnstakeAboveStaked' },
  ],
  [
    'a stake that is gone',
    { intent: { ...takeBack, data: { type: 'stakedSui', id: 'old' }, useAllAmount: true } },
    { amount: 'SuiStakedObjectNotFound' },
  ],
])('%s', (_name, given, expected) => {
  const { errors } = check(given)
  expect(Object.fromEntries(Object.entries(errors).map(([key, { name }]) => [key, name]))).toEqual(
    expected,
  )
})

test.each<[string, Case, number]>([
  ['all but the gas', { intent: {} }, 4.99],
  [
    'what lies outside coin objects, when these cannot pay the gas',
    { intent: {}, funds: 4.995 },
    4.985,
  ],
  ['a stake that leaves enough to come back', { intent: stake }, 4.89],
  ['no stake below the smallest', { intent: stake, balance: 1.05 }, 0],
])('everything is %s', (_name, { intent, ...rest }, expected) => {
  expect(check({ intent: { ...intent, useAllAmount: true }, ...rest }).amount).toBe(mist(expected))
})

test('a stake that leaves too little for gas warns', () => {
  const { warnings } = check({ intent: { ...stake, amount: mist(4.95) } })
  expect(warnings.amount?.name).toBe('SuiLowBalanceAfterStake')
})
