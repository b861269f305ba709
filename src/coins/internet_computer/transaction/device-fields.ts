import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { type IcpTransaction, isTransfer, modeLabels } from '../transaction.ts'

type Row = readonly [label: string, value: string | undefined]

/** What the device app shows, in its own words. */
export const getIcpDeviceFields: DeviceReview = ({ transaction }) => {
  const { mode = 'send', memo, neuronId }: IcpTransaction = transaction
  const kind = toText(['Transaction Type', modeLabels[mode] ?? 'Unknown'])
  if (!isTransfer(mode)) {
    return [
      ...kind,
      ...[['Neuron ID', neuronId] as const, ...listDetails(transaction)].flatMap(toText),
    ]
  }
  return [
    ...kind,
    { type: 'amount', label: 'Payment (ICP)' },
    { type: 'fees', label: 'Maximum fee (ICP)' },
    ...toText(['Memo', memo ?? '0']),
  ]
}

const toText = ([label, value]: Row): DeviceTransactionField[] =>
  value ? [{ type: 'text', label, value }] : []

function listDetails(transaction: IcpTransaction): Row[] {
  switch (transaction.mode) {
    case 'set_dissolve_delay':
      return [['Dissolve Delay (s)', transaction.dissolveDelay]]
    case 'increase_dissolve_delay':
      return [['Additional Dissolve Delay (s)', transaction.additionalDissolveDelay]]
    case 'add_hot_key':
      return [['Hot Key', transaction.hotKeyToAdd]]
    case 'remove_hot_key':
      return [['Hot Key', transaction.hotKeyToRemove]]
    case 'follow':
      return [
        ['Topic', transaction.followTopic],
        ['Followees', transaction.followeesIds?.join(', ')],
      ]
    case 'split_neuron':
      return [['Split Amount (ICP)', transaction.amount.shiftedBy(-8).toFixed()]]
    case 'spawn_neuron':
    case 'spawn_neuron_from_maturity':
      return [['Percentage to Spawn', transaction.percentageToSpawn]]
    case 'stake_maturity':
      return [['Percentage to Stake', transaction.percentageToStake]]
    case 'auto_stake_maturity':
      return [['Auto Stake Maturity', String(transaction.autoStakeMaturity === true)]]
    default:
      return []
  }
}
