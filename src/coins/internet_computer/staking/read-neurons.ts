import type { Principal } from '@icp-sdk/core/principal'
import type { IcpNeuron } from '../account.ts'
import { toNeuronAccount } from '../address.ts'
import { ICPNeuronsNotListed } from '../errors.ts'
import { decodeAnswer, unwrap } from '../node/ask-canister.ts'
import { listNeurons } from '../node/canisters.ts'

type Optional<Value> = [] | [Value]

type NeuronRecord = {
  id: Optional<{ id: bigint }>
  controller: Optional<Principal>
  account: Uint8Array
  hot_keys: Principal[]
  cached_neuron_stake_e8s: bigint
  neuron_fees_e8s: bigint
  maturity_e8s_equivalent: bigint
  staked_maturity_e8s_equivalent: Optional<bigint>
  auto_stake_maturity: Optional<boolean>
  spawn_at_timestamp_seconds: Optional<bigint>
  dissolve_state: Optional<
    { DissolveDelaySeconds: bigint } | { WhenDissolvedTimestampSeconds: bigint }
  >
  followees: [number, { followees: { id: bigint }[] }][]
}

/** The answer to the question that the device has signed: all that its owner may know. */
export function readNeuronList(reply: Uint8Array): IcpNeuron[] {
  type Answer = { full_neurons: NeuronRecord[]; total_pages_available: Optional<bigint> }
  const { full_neurons, total_pages_available } = decodeAnswer<Answer>(listNeurons, reply)
  // Half a list would look as if neurons were gone.
  if ((unwrap(total_pages_available) ?? 1n) > 1n) throw new ICPNeuronsNotListed()
  return full_neurons.map(toNeuron)
}

function toNeuron(record: NeuronRecord): IcpNeuron {
  const id = unwrap(record.id)?.id
  const controller = unwrap(record.controller)?.toText()
  const spawnsAt = unwrap(record.spawn_at_timestamp_seconds)
  const state = unwrap(record.dissolve_state)
  return {
    ...(id !== undefined && { id }),
    accountIdentifier: toNeuronAccount(Uint8Array.from(record.account)),
    stake: record.cached_neuron_stake_e8s - record.neuron_fees_e8s,
    maturityE8sEquivalent: record.maturity_e8s_equivalent,
    stakedMaturityE8sEquivalent: unwrap(record.staked_maturity_e8s_equivalent) ?? 0n,
    autoStakeMaturity: unwrap(record.auto_stake_maturity) ?? false,
    ...(state && {
      dissolveState:
        'DissolveDelaySeconds' in state
          ? { delay: Number(state.DissolveDelaySeconds) }
          : { endsAt: Number(state.WhenDissolvedTimestampSeconds) },
    }),
    ...(spawnsAt !== undefined && { spawnsAt: Number(spawnsAt) }),
    ...(controller && { controller }),
    hotKeys: record.hot_keys.map(key => key.toText()),
    followees: record.followees.map(([topic, { followees }]) => ({
      topic,
      followeeIds: followees.map(({ id }) => id),
    })),
  }
}
