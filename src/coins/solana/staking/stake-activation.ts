/** Of one epoch, in lamports: how much stake of the whole chain earned, came or went. */
export type StakeHistoryInfo = {
  epoch: number
  stakeHistory: { effective: number; activating: number; deactivating: number }
}

export type Delegation = {
  /** The validator's vote account. */
  voter: string
  stake: bigint
  activationEpoch: bigint
  deactivationEpoch: bigint
}

export type StakeState = 'active' | 'activating' | 'deactivating' | 'inactive'

export type StakeActivation = {
  state: StakeState
  /** Earns rewards. */
  active: bigint
  activating: bigint
}

/** The share of all stake that may come or go in one epoch. */
const WARM_UP_RATE = 0.09

export function isStakeHistoryInfo(value: unknown): value is StakeHistoryInfo {
  if (!isRecord(value) || typeof value.epoch !== 'number' || !isRecord(value.stakeHistory)) {
    return false
  }
  const { effective, activating, deactivating } = value.stakeHistory
  return [effective, activating, deactivating].every(amount => typeof amount === 'number')
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Nodes no longer answer this: it follows from the chain's history, as the stake program reads it. */
export function getStakeActivation(
  delegation: Delegation | undefined,
  epoch: number,
  history: StakeHistoryInfo[],
): StakeActivation {
  if (!delegation) return { state: 'inactive', active: 0n, activating: 0n }
  const { deactivationEpoch } = delegation
  const now = BigInt(epoch)
  const entries = new Map(history.map(entry => [BigInt(entry.epoch), entry.stakeHistory]))
  const warmedUp = warmUp(delegation, now, entries)
  if (now < deactivationEpoch) {
    const activating = delegation.stake - warmedUp
    if (activating > 0n && now >= delegation.activationEpoch) {
      return { state: 'activating', active: warmedUp, activating }
    }
    return { state: warmedUp > 0n ? 'active' : 'inactive', active: warmedUp, activating: 0n }
  }
  const active = coolDown(warmedUp, deactivationEpoch, now, entries)
  return { state: active > 0n ? 'deactivating' : 'inactive', active, activating: 0n }
}

type Entries = Map<bigint, StakeHistoryInfo['stakeHistory']>

function warmUp(
  { stake, activationEpoch, deactivationEpoch }: Delegation,
  now: bigint,
  entries: Entries,
): bigint {
  if (activationEpoch === deactivationEpoch || now <= activationEpoch) return 0n
  // Older than the history: it has had all the time it needs.
  if (!entries.has(activationEpoch)) return stake
  let active = 0n
  for (let epoch = activationEpoch; epoch < now && epoch < deactivationEpoch; epoch++) {
    const all = entries.get(epoch)
    if (!all?.activating) break
    active += shareOf(stake - active, all.activating, all.effective)
    if (active >= stake) return stake
  }
  return active
}

function coolDown(stake: bigint, deactivationEpoch: bigint, now: bigint, entries: Entries): bigint {
  if (now > deactivationEpoch && !entries.has(deactivationEpoch)) return 0n
  let active = stake
  for (let epoch = deactivationEpoch; epoch < now && active > 0n; epoch++) {
    const all = entries.get(epoch)
    if (!all?.deactivating) break
    active -= shareOf(active, all.deactivating, all.effective)
  }
  return active > 0n ? active : 0n
}

/** Who waits gets a part of the epoch's allowance, and at least something. */
function shareOf(own: bigint, waiting: number, effective: number): bigint {
  const share = (Number(own) / waiting) * effective * WARM_UP_RATE
  return BigInt(Math.max(1, Math.floor(share)))
}
