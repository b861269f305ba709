/** What is bonded for one account. */
export type Ledger = {
  total: bigint
  active: bigint
  unlocking: { value: bigint; era: number }[]
  targets: string[]
  payee: string
}

export type Call = { type: string; value: { type: string; value?: Record<string, unknown> } }

/** The chain's name for why a call fails, such as Staking.InsufficientBond. */
export class Failure extends Error {}

export type Situation = {
  sender: string
  /** What the sender could move if its account may end. */
  free: bigint
  deposit: bigint
  minimumBond: bigint
  era: number
  ledger: Ledger | undefined
  isValidator(address: string): boolean
  exists(address: string): boolean
}

export type Effect = {
  payment?: { recipient: string; amount: bigint }
  /** Null ends the stake. */
  ledger?: Ledger | null
}

export const BONDING_DURATION = 28
const MOST_UNLOCKINGS = 32
const MOST_TARGETS = 16

/** What a call does, or a failure. */
export function runCall({ type: pallet, value: call }: Call, situation: Situation): Effect {
  const values = call.value ?? {}
  if (pallet === 'Balances') return pay(call.type, values, situation)
  if (pallet !== 'Staking') throw new Failure('CannotLookup')
  return stake(call.type, values, situation)
}

function pay(method: string, values: Record<string, unknown>, situation: Situation): Effect {
  const { free, deposit, ledger, exists } = situation
  const recipient = readAddress(values.dest)
  const kept = method === 'transfer_keep_alive' || ledger ? deposit : 0n
  const most = free - kept
  const amount = method === 'transfer_all' ? most : (values.value as bigint)
  if (amount > most || amount < 0n) throw new Failure('Token.NotExpendable')
  if (amount < deposit && !exists(recipient)) throw new Failure('Token.BelowMinimum')
  return { payment: { recipient, amount } }
}

const readAddress = (account: unknown) => (account as { value: string }).value
const min = (a: bigint, b: bigint) => (a < b ? a : b)

function stake(method: string, values: Record<string, unknown>, situation: Situation): Effect {
  const { ledger, free, deposit, minimumBond, era, isValidator } = situation
  if (method === 'bond') {
    if (ledger) throw new Failure('Staking.AlreadyBonded')
    const value = min(values.value as bigint, free - deposit)
    if (value < minimumBond) throw new Failure('Staking.InsufficientBond')
    const payee = (values.payee as { type: string }).type
    return { ledger: { total: value, active: value, unlocking: [], targets: [], payee } }
  }
  if (!ledger)
    throw new Failure(method === 'bond_extra' ? 'Staking.NotStash' : 'Staking.NotController')
  const { total, active, unlocking } = ledger

  switch (method) {
    case 'bond_extra': {
      const extra = min(values.max_additional as bigint, free - deposit)
      if (active + extra < minimumBond) throw new Failure('Staking.InsufficientBond')
      return { ledger: { ...ledger, total: total + extra, active: active + extra } }
    }
    case 'unbond': {
      const value = min(values.value as bigint, active)
      const left = active - value
      if (left > 0n && left < minimumBond) throw new Failure('Staking.InsufficientBond')
      if (unlocking.length >= MOST_UNLOCKINGS) throw new Failure('Staking.NoMoreChunks')
      const targets = left > 0n ? ledger.targets : []
      const chunk = { value, era: era + BONDING_DURATION }
      return { ledger: { ...ledger, active: left, targets, unlocking: [...unlocking, chunk] } }
    }
    case 'rebond': {
      if (unlocking.length === 0) throw new Failure('Staking.NoUnlockChunk')
      let wanted = values.value as bigint
      const left = unlocking.toReversed().flatMap(chunk => {
        const taken = min(wanted, chunk.value)
        wanted -= taken
        return taken < chunk.value ? [{ ...chunk, value: chunk.value - taken }] : []
      })
      const waiting = left.reduce((sum, { value }) => sum + value, 0n)
      if (total - waiting < minimumBond) throw new Failure('Staking.InsufficientBond')
      return { ledger: { ...ledger, active: total - waiting, unlocking: left.reverse() } }
    }
    case 'withdraw_unbonded': {
      const left = unlocking.filter(chunk => chunk.era > era)
      const rest = left.reduce((sum, { value }) => sum + value, active)
      return { ledger: rest > 0n ? { ...ledger, total: rest, unlocking: left } : null }
    }
    case 'nominate': {
      const targets = (values.targets as unknown[]).map(readAddress)
      if (active < minimumBond) throw new Failure('Staking.InsufficientBond')
      if (targets.length === 0) throw new Failure('Staking.EmptyTargets')
      if (targets.length > MOST_TARGETS) throw new Failure('Staking.TooManyTargets')
      if (!targets.every(isValidator)) throw new Failure('Staking.BadTarget')
      return { ledger: { ...ledger, targets } }
    }
    case 'chill':
      return { ledger: { ...ledger, targets: [] } }
    case 'set_controller':
      throw new Failure('Staking.AlreadyPaired')
    default:
      throw new Failure('Staking.InvalidEraToReward')
  }
}
