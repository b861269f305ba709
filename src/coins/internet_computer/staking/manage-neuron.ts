import { Principal } from '@icp-sdk/core/principal'
import type { CanisterMethod } from '../node/canisters.ts'
import { listNeurons, manageNeuron } from '../node/canisters.ts'
import type { IcpMode, NeuronFields } from '../transaction.ts'
import { topics } from './neurons.ts'

/** What the governance canister is asked, and how it wants to be told. */
export function describeNeuronCall(
  mode: IcpMode,
  fields: NeuronFields,
  amount: bigint,
): { method: CanisterMethod; value: object } {
  if (mode === 'list_neurons') {
    const value = {
      neuron_ids: [],
      include_neurons_readable_by_caller: true,
      include_empty_neurons_readable_by_caller: [],
      include_public_neurons_in_full_neurons: [],
      page_number: [],
      page_size: [],
      neuron_subaccounts: [],
    }
    return { method: listNeurons, value }
  }
  const id = { id: BigInt(need(fields.neuronId)) }
  const command = [writeCommand(mode, fields, amount)]
  // The network's own library names the neuron in another place for this command.
  const value =
    mode === 'split_neuron'
      ? { id: [], neuron_id_or_subaccount: [{ NeuronId: id }], command }
      : { id: [id], neuron_id_or_subaccount: [], command }
  return { method: manageNeuron, value }
}

const configure = (operation: object) => ({ Configure: { operation: [operation] } })

const toPrincipal = (text: string | undefined) => [Principal.fromText(need(text))]

function writeCommand(mode: IcpMode, fields: NeuronFields, amount: bigint): object {
  switch (mode) {
    case 'start_dissolving':
      return configure({ StartDissolving: {} })
    case 'stop_dissolving':
      return configure({ StopDissolving: {} })
    // For a dissolved neuron both are the same; a point in time would depend on the computer's clock.
    case 'set_dissolve_delay':
    case 'increase_dissolve_delay': {
      const { dissolveDelay, additionalDissolveDelay } = fields
      const delay = mode === 'set_dissolve_delay' ? dissolveDelay : additionalDissolveDelay
      const additional_dissolve_delay_seconds = Number(need(delay))
      return configure({ IncreaseDissolveDelay: { additional_dissolve_delay_seconds } })
    }
    case 'auto_stake_maturity': {
      const requested_setting_for_auto_stake_maturity = fields.autoStakeMaturity === true
      return configure({ ChangeAutoStakeMaturity: { requested_setting_for_auto_stake_maturity } })
    }
    case 'add_hot_key':
      return configure({ AddHotKey: { new_hot_key: toPrincipal(fields.hotKeyToAdd) } })
    case 'remove_hot_key':
      return configure({ RemoveHotKey: { hot_key_to_remove: toPrincipal(fields.hotKeyToRemove) } })
    case 'disburse':
      // Everything, to the account that asks for it.
      return { Disburse: { to_account: [], amount: [] } }
    case 'split_neuron':
      return { Split: { amount_e8s: amount, memo: [] } }
    case 'spawn_neuron':
    case 'spawn_neuron_from_maturity': {
      const percentage_to_spawn = [Number(fields.percentageToSpawn ?? 100)]
      return { Spawn: { percentage_to_spawn, new_controller: [], nonce: [] } }
    }
    case 'stake_maturity':
      return { StakeMaturity: { percentage_to_stake: [Number(need(fields.percentageToStake))] } }
    case 'follow': {
      const followees = (fields.followeesIds ?? []).map(id => ({ id: BigInt(id) }))
      return { Follow: { topic: topics[need(fields.followTopic)], followees } }
    }
    case 'refresh_voting_power':
      return { RefreshVotingPower: {} }
    default:
      throw new Error(`${mode} is no call about a neuron`)
  }
}

function need<Value>(value: Value | undefined): Value {
  if (value === undefined || value === '')
    throw new Error('The call about the neuron is incomplete')
  return value
}
