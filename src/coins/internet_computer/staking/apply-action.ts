import type { IcpNeuron } from '../account.ts'
import type { IcpMode, NeuronFields } from '../transaction.ts'
import {
  getDissolveDelay,
  getNeuronState,
  MAX_DISSOLVE_DELAY,
  TRANSFER_FEE,
  topics,
} from './neurons.ts'

export type NeuronAction = NeuronFields & { mode: IcpMode; amount: bigint }

/** What the network has answered. */
export type NeuronOutcome = {
  /** Of a neuron that came of it. */
  createdNeuronId?: bigint | undefined
  maturity?: { free: bigint; staked: bigint } | undefined
}

/**
 * The neurons as they are after an action on one of them. Only a question that the device signs would tell
 * all of it. `now` is in seconds.
 */
export function applyNeuronAction(
  neurons: IcpNeuron[],
  action: NeuronAction,
  outcome: NeuronOutcome,
  now: number,
): IcpNeuron[] {
  const neuron = neurons.find(({ id }) => String(id) === action.neuronId)
  if (!neuron) return neurons
  const changed = { ...neuron, ...changeNeuron(neuron, action, outcome, now) }
  const created = createNeuron(neuron, action, outcome)
  return [...neurons.map(one => (one === neuron ? changed : one)), ...(created ? [created] : [])]
}

function changeNeuron(
  neuron: IcpNeuron,
  action: NeuronAction,
  { maturity }: NeuronOutcome,
  now: number,
): Partial<IcpNeuron> {
  const { mode, amount } = action
  const delay = getDissolveDelay(neuron, now)
  switch (mode) {
    case 'start_dissolving':
      return { dissolveState: { endsAt: now + delay } }
    case 'stop_dissolving':
      return { dissolveState: { delay } }
    case 'set_dissolve_delay':
      return increaseDissolveDelay(neuron, Number(action.dissolveDelay), now)
    case 'increase_dissolve_delay':
      return increaseDissolveDelay(neuron, Number(action.additionalDissolveDelay), now)
    case 'auto_stake_maturity':
      return { autoStakeMaturity: action.autoStakeMaturity === true }
    case 'add_hot_key':
      return { hotKeys: [...new Set([...neuron.hotKeys, action.hotKeyToAdd ?? ''])] }
    case 'remove_hot_key':
      return { hotKeys: neuron.hotKeys.filter(key => key !== action.hotKeyToRemove) }
    case 'disburse':
      // The rewards stay with the neuron, however many there are by now.
      return { stake: 0n, isPartlyKnown: true }
    case 'split_neuron':
      return { stake: neuron.stake - amount }
    case 'stake_maturity':
      return maturity
        ? {
            maturityE8sEquivalent: maturity.free,
            stakedMaturityE8sEquivalent: maturity.staked,
          }
        : {}
    case 'spawn_neuron':
    case 'spawn_neuron_from_maturity':
      return { maturityE8sEquivalent: neuron.maturityE8sEquivalent - getSpawned(neuron, action) }
    case 'follow': {
      const topic = action.followTopic ? topics[action.followTopic] : 0
      const others = neuron.followees.filter(one => one.topic !== topic)
      const followeeIds = (action.followeesIds ?? []).map(BigInt)
      return {
        followees: followeeIds.length > 0 ? [...others, { topic, followeeIds }] : others,
      }
    }
    default:
      return {}
  }
}

export function increaseDissolveDelay(
  neuron: IcpNeuron,
  additional: number,
  now: number,
): Pick<IcpNeuron, 'dissolveState'> | Record<string, never> {
  const state = getNeuronState(neuron, now)
  if (!(additional > 0) || state === 'Unknown' || state === 'Spawning') return {}
  const delay = Math.min(MAX_DISSOLVE_DELAY, getDissolveDelay(neuron, now) + additional)
  return { dissolveState: state === 'Dissolving' ? { endsAt: now + delay } : { delay } }
}

const getSpawned = (
  { maturityE8sEquivalent }: IcpNeuron,
  { percentageToSpawn = '100' }: NeuronFields,
): bigint => (maturityE8sEquivalent * BigInt(percentageToSpawn)) / 100n

/** Where the ledger keeps it, and when it spawns, the next question tells. */
function createNeuron(
  parent: IcpNeuron,
  { mode, amount }: NeuronAction,
  { createdNeuronId: id }: NeuronOutcome,
): IcpNeuron | undefined {
  if (id === undefined) return undefined
  const isSplit = mode === 'split_neuron'
  return {
    ...parent,
    id,
    accountIdentifier: '',
    stake: isSplit ? amount - TRANSFER_FEE : 0n,
    maturityE8sEquivalent: 0n,
    stakedMaturityE8sEquivalent: 0n,
  }
}
