import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { TopicName } from './staking/neurons.ts'

/** What the device calls each mode. */
export const modeLabels = {
  send: 'Send ICP',
  create_neuron: 'Stake Neuron',
  increase_stake: 'Increase Neuron Stake',
  start_dissolving: 'Start Dissolving',
  stop_dissolving: 'Stop Dissolving',
  disburse: 'Disburse Neuron',
  set_dissolve_delay: 'Set Dissolve Delay',
  increase_dissolve_delay: 'Increase Dissolve Delay',
  add_hot_key: 'Add Hot Key',
  remove_hot_key: 'Remove Hot Key',
  follow: 'Follow',
  refresh_voting_power: 'Refresh Voting Power',
  stake_maturity: 'Stake Maturity',
  auto_stake_maturity: 'Auto Stake Maturity',
  spawn_neuron: 'Spawn Neuron',
  spawn_neuron_from_maturity: 'Spawn Neuron',
  split_neuron: 'Split Neuron',
  list_neurons: 'List Neurons',
} as const

export type IcpMode = keyof typeof modeLabels

/** The others are calls to the governance canister, which cost nothing. */
export const isTransfer = (mode: string): boolean =>
  ['send', 'create_neuron', 'increase_stake'].includes(mode)

/** What the calls about a neuron say. Numbers are decimal texts, times in seconds. */
export type NeuronFields = {
  neuronId?: string
  percentageToStake?: string
  percentageToSpawn?: string
  dissolveDelay?: string
  additionalDissolveDelay?: string
  autoStakeMaturity?: boolean
  hotKeyToAdd?: string
  hotKeyToRemove?: string
  followTopic?: TopicName
  followeesIds?: string[]
}

/** `memo` is a decimal number. It also names a new neuron among those of its owner. */
export type IcpTransaction = GenericTransaction & NeuronFields & { mode?: IcpMode }

export const icpTransactionModule = createTransactionModule<IcpTransaction>('internet_computer', {
  amounts: ['fees'],
  others: [
    'mode',
    'neuronId',
    'percentageToStake',
    'percentageToSpawn',
    'dissolveDelay',
    'additionalDissolveDelay',
    'autoStakeMaturity',
    'hotKeyToAdd',
    'hotKeyToRemove',
    'followTopic',
    'followeesIds',
  ],
})
