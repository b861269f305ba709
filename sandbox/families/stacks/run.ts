import {
  addressToString,
  ClarityType,
  type ClarityValue,
  PayloadType,
  type PostCondition,
  type StacksTransactionWire,
  wireToPostCondition,
} from '@stacks/transactions'

export type Stake = { amount: bigint; firstCycle: number; numCycles: number; pool: string }
export type Holder = {
  coins: bigint
  nonce: number
  /** By "<contract>::<asset>". */
  tokens: Map<string, bigint>
  stake?: Stake | undefined
}
export type Moment = { cycle: number; burnHeight: number; isPreparing: boolean }
export type Result = { status: string; sent: Map<string, bigint>; received: Map<string, bigint> }

export const POX = 'SP000000000000000000002Q6VF78.pox-5'
export const CYCLE = 2100
/** Pays several people at once. */
export const BATCH = 'SP3FBR2AGK5H9QBDH3EEN6DF8EK8JY7RX8QJ5SVTE.send-many-memo'

/** What a call did that its sender may have ruled out. */
type Effect = { type: PostCondition['type']; amount: bigint; asset?: string }

export const getLocked = ({ stake }: Holder, { cycle }: Moment): bigint =>
  stake && cycle < stake.firstCycle + stake.numCycles ? stake.amount : 0n

export function runTransaction(
  holders: Map<string, Holder>,
  sender: string,
  { payload, postConditions }: StacksTransactionWire,
  moment: Moment,
): Result {
  const sent = new Map<string, bigint>()
  const received = new Map<string, bigint>()
  const end = (status: string): Result => ({ status, sent, received })
  const own = openHolder(holders, sender)
  const isFree = (amount: bigint) => own.coins - getLocked(own, moment) >= amount
  const pay = (recipient: string, amount: bigint): void => {
    own.coins -= amount
    openHolder(holders, recipient).coins += amount
    sent.set(sender, (sent.get(sender) ?? 0n) + amount)
    received.set(recipient, (received.get(recipient) ?? 0n) + amount)
  }

  if (payload.payloadType === PayloadType.TokenTransfer) {
    if (!isFree(payload.amount)) return end('abort_by_response')
    pay(readPrincipal(payload.recipient), payload.amount)
    return end('success')
  }
  if (payload.payloadType !== PayloadType.ContractCall) return end('abort_by_response')

  const { contractAddress, contractName, functionName, functionArgs } = payload
  const contract = `${addressToString(contractAddress)}.${contractName.content}`
  if (contract === BATCH) {
    const payments = readBatch(functionArgs)
    if (!isFree(payments.reduce((sum, { amount }) => sum + amount, 0n))) {
      return end('abort_by_response')
    }
    for (const { to, amount } of payments) pay(to, amount)
    return end('success')
  }
  const conditions = postConditions.values.flatMap(wire =>
    'conditionType' in wire ? wireToPostCondition(wire) : [],
  )
  const isAllowed = (effect: Effect) =>
    conditions.length === 1 && conditions.every(one => fits(one, effect, sender))
  const effect =
    contract === POX
      ? stake(own, functionName.content, functionArgs, moment)
      : findTransfer(own, contract, functionArgs, sender)
  if (!effect) return end('abort_by_response')
  if (!isAllowed(effect)) return end('abort_by_post_condition')
  effect.apply(holders)
  return end('success')
}

export function openHolder(holders: Map<string, Holder>, address: string): Holder {
  const found = holders.get(address) ?? { coins: 0n, nonce: 0, tokens: new Map() }
  holders.set(address, found)
  return found
}

function fits(condition: PostCondition, { type, amount, asset }: Effect, sender: string): boolean {
  if (condition.type !== type || condition.address !== sender) return false
  if (condition.type === 'pox-postcondition') return condition.condition === 'will-perform'
  if (condition.type === 'nft-postcondition') return false
  if (condition.type === 'ft-postcondition' && condition.asset !== asset) return false
  const most = BigInt(condition.amount)
  return condition.condition === 'eq' ? amount === most : amount <= most
}

const readBatch = ([list]: ClarityValue[]) =>
  (list?.type === ClarityType.List ? list.value : []).flatMap(item => {
    if (item.type !== ClarityType.Tuple) return []
    const { to, ustx } = item.value
    return to ? [{ to: readPrincipal(to), amount: readNumber(ustx) }] : []
  })

type Change = Effect & { apply(holders: Map<string, Holder>): void }

function findTransfer(
  own: Holder,
  contract: string,
  args: ClarityValue[],
  sender: string,
): Change | undefined {
  const [amount, from, to] = args
  const asset = [...own.tokens.keys()].find(name => name.startsWith(`${contract}::`))
  const value = readNumber(amount)
  const isOwn = args.length === 4 && from && to && readPrincipal(from) === sender
  const held = asset ? (own.tokens.get(asset) ?? 0n) : 0n
  if (!asset || !isOwn || value <= 0n || value > held) return undefined
  return {
    type: 'ft-postcondition',
    amount: value,
    asset,
    apply(holders) {
      own.tokens.set(asset, held - value)
      const { tokens } = openHolder(holders, readPrincipal(to))
      tokens.set(asset, (tokens.get(asset) ?? 0n) + value)
    },
  }
}

/** The rules of the chain's own contract, as far as the wallet meets them. */
function stake(
  own: Holder,
  name: string,
  args: ClarityValue[],
  moment: Moment,
): Change | undefined {
  const { cycle, isPreparing } = moment
  const known = getLocked(own, moment) > 0n ? own.stake : undefined
  const [pool, second, third, fourth] = args
  if (isPreparing || !pool) return undefined
  if (name === 'stake') {
    const [amount, numCycles] = [readNumber(second), Number(readNumber(third))]
    const isNow = Math.floor(Number(readNumber(fourth)) / CYCLE) === cycle
    if (known || !isNow || numCycles < 1 || numCycles > 96 || amount > own.coins) return undefined
    const next = { amount, firstCycle: cycle + 1, numCycles, pool: readPrincipal(pool) }
    return { type: 'staking-postcondition', amount, apply: lock(own, next) }
  }
  if (!known || readPrincipal(name === 'unstake' ? pool : (second ?? pool)) !== known.pool) {
    return undefined
  }
  if (name === 'stake-update') {
    const numCycles = known.numCycles + Number(readNumber(third))
    if (known.firstCycle + numCycles - cycle - 1 > 96) return undefined
    const next = { ...known, numCycles }
    return { type: 'staking-postcondition', amount: 0n, apply: lock(own, next) }
  }
  if (name !== 'unstake') return undefined
  const next = { ...known, numCycles: cycle + 1 - known.firstCycle }
  return { type: 'pox-postcondition', amount: 0n, apply: lock(own, next) }
}

const readNumber = (value: ClarityValue | undefined): bigint =>
  value?.type === ClarityType.UInt ? BigInt(value.value) : 0n

export function readPrincipal(value: ClarityValue): string {
  if (
    value.type !== ClarityType.PrincipalStandard &&
    value.type !== ClarityType.PrincipalContract
  ) {
    throw new Error('no principal')
  }
  return value.value
}

const lock = (own: Holder, next: Stake) => () => {
  own.stake = next
}
