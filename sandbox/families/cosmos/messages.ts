import type { Network } from './networks.ts'

export type Coin = { denom: string; amount: string }
export type Message = { '@type': string; msg?: object; [field: string]: unknown }
export type ChainEvent = { type: string; attributes: [key: string, value: string][] }

export type State = {
  /** Of addresses that have got something. */
  accounts: Map<string, { number: number; sequence: number }>
  /** By "address denom". */
  coins: Map<string, bigint>
  stakes: { delegator: string; validator: string; amount: bigint; since: number }[]
  unbondings: {
    delegator: string
    validator: string
    amount: bigint
    completion: number
    height: number
  }[]
  moves: {
    delegator: string
    source: string
    target: string
    amount: bigint
    completion: number
  }[]
  /** What waits for the end of the epoch. */
  queue: Message[]
}

export const UNBONDING_TIME = 21 * 24 * 60 * 60 * 1000
export const MOST_ENTRIES = 7

/** What the chain's modules hold for others. */
export const bondedPool = 'bonded pool'
const rewardPool = 'reward pool'
export const feePool = 'fee pool'

/** A message that cannot be carried out changes nothing. */
export class Failure extends Error {
  readonly code: number
  constructor(message: string, code = 2) {
    super(message)
    this.code = code
  }
}

/** Gas that each message costs. */
export const gasOf: Record<string, bigint> = {
  MsgSend: 82_000n,
  MsgDelegate: 190_000n,
  MsgUndelegate: 230_000n,
  MsgBeginRedelegate: 270_000n,
  MsgWithdrawDelegatorReward: 130_000n,
}

/** It did nothing, and the chain's program knows it no more. */
export const retiredType = '/cosmos.retired.v1.MsgGreet'

export const nameOf = (message: Message): string =>
  message['@type'].split('.').at(-1)?.replace('Wrapped', '') ?? ''

export function pay(state: State, from: string, to: string, { denom, amount }: Coin): ChainEvent[] {
  const units = BigInt(amount)
  const held = state.coins.get(`${from} ${denom}`) ?? 0n
  if (held < units) {
    const text = `spendable balance ${held}${denom} is smaller than ${units}${denom}`
    throw new Failure(`${text}: insufficient funds`, 5)
  }
  state.coins.set(`${from} ${denom}`, held - units)
  state.coins.set(`${to} ${denom}`, (state.coins.get(`${to} ${denom}`) ?? 0n) + units)
  if (!state.accounts.has(to)) {
    state.accounts.set(to, { number: state.accounts.size + 7, sequence: 0 })
  }
  const text = `${units}${denom}`
  return [
    {
      type: 'coin_spent',
      attributes: [
        ['spender', from],
        ['amount', text],
      ],
    },
    {
      type: 'coin_received',
      attributes: [
        ['receiver', to],
        ['amount', text],
      ],
    },
    {
      type: 'transfer',
      attributes: [
        ['recipient', to],
        ['sender', from],
        ['amount', text],
      ],
    },
    { type: 'message', attributes: [['sender', from]] },
  ]
}

type Stake = State['stakes'][number]

/** About 15 % a year. */
export function rewardOf({ amount, since }: Stake, { denom, rewardDenom }: Network): Coin {
  const seconds = BigInt(Math.floor(Math.max(0, Date.now() - since) / 1000))
  const units = (amount * seconds) / 210_000_000n
  // Of 18 and 6 digits.
  return rewardDenom
    ? { denom: rewardDenom, amount: String(units / 10n ** 12n) }
    : { denom, amount: String(units) }
}

function claim(state: State, network: Network, stake: Stake): ChainEvent[] {
  const reward = rewardOf(stake, network)
  stake.since = Date.now()
  const text = reward.amount === '0' ? '' : `${reward.amount}${reward.denom}`
  // The chain makes what it pays.
  const key = `${rewardPool} ${reward.denom}`
  state.coins.set(key, (state.coins.get(key) ?? 0n) + BigInt(reward.amount))
  return [
    ...(text ? pay(state, rewardPool, stake.delegator, reward) : []),
    {
      type: 'withdraw_rewards',
      attributes: [
        ['amount', text],
        ['validator', stake.validator],
        ['delegator', stake.delegator],
      ],
    },
  ]
}

type Fields = Record<string, string> & { amount: Coin & Coin[] }

/** Throws before anything is lost: the caller works on a copy. */
export function runMessage(
  state: State,
  network: Network,
  message: Message,
  height: number,
): ChainEvent[] {
  const fields = (message.msg ?? message) as Fields
  const { delegator_address: delegator = '', validator_address: validator = '', amount } = fields
  const signer = fields.from_address ?? delegator
  const events: ChainEvent[] = [
    {
      type: 'message',
      attributes: [
        ['action', message['@type']],
        ['sender', signer],
      ],
    },
  ]
  if (message.msg) {
    state.queue.push(message)
    // They are there for nobody until then.
    if (nameOf(message) === 'MsgDelegate') events.push(...pay(state, delegator, bondedPool, amount))
    return events
  }

  const find = (address: string) =>
    state.stakes.find(one => one.delegator === delegator && one.validator === address)
  const add = (address: string, units: bigint) => {
    const stake = find(address)
    if (stake) {
      events.push(...claim(state, network, stake))
      stake.amount += units
    } else state.stakes.push({ delegator, validator: address, amount: units, since: Date.now() })
  }
  const take = (address: string, units: bigint) => {
    const stake = find(address)
    if (!stake || stake.amount < units) throw new Failure('invalid shares amount', 18)
    events.push(...claim(state, network, stake))
    stake.amount -= units
    state.stakes = state.stakes.filter(one => one.amount > 0n)
  }

  switch (nameOf(message)) {
    case 'MsgSend':
      for (const coin of fields.amount as Coin[]) {
        events.push(...pay(state, signer, fields.to_address ?? '', coin))
      }
      return events
    case 'MsgGreet':
      return [
        ...events,
        ...pay(state, signer, fields.to_address ?? '', { denom: network.denom, amount: '0' }),
      ]
    case 'MsgDelegate':
      add(validator, BigInt(amount.amount))
      events.push(...pay(state, delegator, bondedPool, amount))
      return events
    case 'MsgUndelegate': {
      const entries = state.unbondings.filter(
        one => one.delegator === delegator && one.validator === validator,
      )
      if (entries.length >= MOST_ENTRIES) {
        throw new Failure('too many unbonding delegation entries for (delegator, validator) tuple')
      }
      const units = BigInt(amount.amount)
      take(validator, units)
      const completion = Date.now() + UNBONDING_TIME
      state.unbondings.push({ delegator, validator, amount: units, completion, height })
      return events
    }
    case 'MsgBeginRedelegate': {
      const { validator_src_address: source = '', validator_dst_address: target = '' } = fields
      if (state.moves.some(one => one.delegator === delegator && one.target === source)) {
        throw new Failure(
          'redelegation to this validator already in progress; first redelegation to this validator must complete before next redelegation',
        )
      }
      const units = BigInt(amount.amount)
      take(source, units)
      add(target, units)
      const completion = Date.now() + UNBONDING_TIME
      state.moves.push({ delegator, source, target, amount: units, completion })
      return events
    }
    case 'MsgWithdrawDelegatorReward': {
      const stake = find(validator)
      if (!stake) throw new Failure('no delegation for (address, validator) tuple', 19)
      events.push(...claim(state, network, stake))
      return events
    }
    default:
      throw new Failure(`no message handler found for ${message['@type']}`)
  }
}
