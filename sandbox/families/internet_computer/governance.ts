import { AccountIdentifier, SubAccount } from '@icp-sdk/canisters/ledger/icp'
import { Principal } from '@icp-sdk/core/principal'
import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { uint32 } from '../../device/bytes.ts'
import { withLength } from './certificates.ts'
import { getNetworkTime } from './clock.ts'
import { canisterIds } from './interfaces.ts'
import { accountOf, type Ledger } from './ledger.ts'
import type { Program } from './replica.ts'

type Neuron = {
  id: bigint
  controller: Principal
  subaccount: Uint8Array
  /** As somebody has last asked the governance canister to count it. */
  stake: bigint
  maturity: bigint
  stakedMaturity: bigint
  autoStake: boolean
  dissolveState: { DissolveDelaySeconds: bigint } | { WhenDissolvedTimestampSeconds: bigint }
  spawnsAt?: bigint
  hotKeys: Principal[]
  followees: Map<number, { id: bigint }[]>
}

type NeuronId = { id: bigint }
type Place = { NeuronId: NeuronId } | { Subaccount: Uint8Array }
type Operation = Partial<{
  StartDissolving: object
  StopDissolving: object
  IncreaseDissolveDelay: { additional_dissolve_delay_seconds: number }
  ChangeAutoStakeMaturity: { requested_setting_for_auto_stake_maturity: boolean }
  AddHotKey: { new_hot_key: Principal[] }
  RemoveHotKey: { hot_key_to_remove: Principal[] }
}>
type Command = Partial<{
  Configure: { operation: Operation[] }
  Split: { amount_e8s: bigint }
  Spawn: { percentage_to_spawn: number[] }
  StakeMaturity: { percentage_to_stake: number[] }
  Disburse: object
  Follow: { topic: number; followees: NeuronId[] }
  RefreshVotingPower: object
  ClaimOrRefresh: object
}>

/** Topics have numbers. */
const NEURON_MANAGEMENT = 1

const ICP = 100_000_000n
const FEE = 10_000n
const LONGEST_DELAY = 63_115_200n
const SPAWNING_TIME = 7n * 86_400n

const governance = Principal.fromText(canisterIds.governance)

export function subaccountOf(controller: Principal, nonce: bigint): Uint8Array {
  const number = concatBytes(uint32(Number(nonce >> 32n)), uint32(Number(nonce & 0xffffffffn)))
  return sha256(concatBytes(withLength('neuron-stake'), controller.toUint8Array(), number))
}

export const neuronAccount = (subaccount: Uint8Array): string =>
  AccountIdentifier.fromPrincipal({
    principal: governance,
    subAccount: SubAccount.fromBytes(subaccount) as SubAccount,
  }).toHex()

const getNow = () => BigInt(Math.floor(getNetworkTime() / 1000))

/** Keeps neurons, whose coins lie in accounts of the ledger. */
export function createGovernance(ledger: Ledger) {
  const neurons: Neuron[] = []

  function fail(error_message: string): never {
    throw new GovernanceFailure(error_message)
  }

  function open(controller: Principal, subaccount: Uint8Array, fields: Partial<Neuron> = {}) {
    const id = new DataView(subaccount.slice(0, 8).buffer).getBigUint64(0)
    const neuron: Neuron = {
      id,
      controller,
      subaccount,
      stake: 0n,
      maturity: 0n,
      stakedMaturity: 0n,
      autoStake: false,
      dissolveState: { DissolveDelaySeconds: 0n },
      hotKeys: [],
      followees: new Map(),
      ...fields,
    }
    neurons.push(neuron)
    return neuron
  }

  /** Until then, coins that were paid to its account count for nothing. */
  function refresh(subaccount: Uint8Array, controller?: Principal): Neuron {
    const stake = ledger.getBalance(neuronAccount(subaccount))
    if (stake < ICP) fail('Account does not have enough funds to stake a neuron')
    const known = neurons.find(one => isSame(one.subaccount, subaccount))
    const neuron = known ?? (controller ? open(controller, subaccount) : fail('No neuron'))
    neuron.stake = stake
    return neuron
  }

  function find(place: Place | undefined): Neuron {
    const found = neurons.find(neuron =>
      place && 'NeuronId' in place
        ? neuron.id === place.NeuronId.id
        : place && isSame(neuron.subaccount, Uint8Array.from(place.Subaccount)),
    )
    return release(found ?? fail('No neuron found'))
  }

  const getDelay = ({ dissolveState: state }: Neuron): bigint => {
    if ('DissolveDelaySeconds' in state) return state.DissolveDelaySeconds
    const left = state.WhenDissolvedTimestampSeconds - getNow()
    return left > 0n ? left : 0n
  }
  /** Once a neuron is dissolved, its staked rewards are plain ones. */
  function release(neuron: Neuron): Neuron {
    if (getDelay(neuron) > 0n) return neuron
    neuron.maturity += neuron.stakedMaturity
    neuron.stakedMaturity = 0n
    return neuron
  }
  const isDissolving = (neuron: Neuron) =>
    'WhenDissolvedTimestampSeconds' in neuron.dissolveState && getDelay(neuron) > 0n

  function configure(neuron: Neuron, operation: Operation): void {
    const delay = getDelay(neuron)
    if (operation.StartDissolving) {
      if (delay === 0n || isDissolving(neuron)) fail('The neuron is not locked')
      neuron.dissolveState = { WhenDissolvedTimestampSeconds: getNow() + delay }
    } else if (operation.StopDissolving) {
      if (!isDissolving(neuron)) fail('The neuron does not dissolve')
      neuron.dissolveState = { DissolveDelaySeconds: delay }
    } else if (operation.IncreaseDissolveDelay) {
      const { additional_dissolve_delay_seconds: more } = operation.IncreaseDissolveDelay
      const sum = delay + BigInt(more)
      const next = sum > LONGEST_DELAY ? LONGEST_DELAY : sum
      neuron.dissolveState = isDissolving(neuron)
        ? { WhenDissolvedTimestampSeconds: getNow() + next }
        : { DissolveDelaySeconds: next }
    } else if (operation.ChangeAutoStakeMaturity) {
      neuron.autoStake = operation.ChangeAutoStakeMaturity.requested_setting_for_auto_stake_maturity
    } else if (operation.AddHotKey) {
      neuron.hotKeys.push(...operation.AddHotKey.new_hot_key)
    } else if (operation.RemoveHotKey) {
      const [removed] = operation.RemoveHotKey.hot_key_to_remove
      neuron.hotKeys = neuron.hotKeys.filter(key => key.toText() !== removed?.toText())
    } else fail('Unknown operation')
  }

  function obey(neuron: Neuron, command: Command): object {
    const { Configure, Split, Spawn, StakeMaturity, Disburse, Follow } = command
    if (Configure) {
      configure(neuron, Configure.operation[0] ?? {})
      return { Configure: {} }
    }
    if (Split) {
      const { amount_e8s: amount } = Split
      if (amount < ICP + FEE || neuron.stake - amount < ICP) fail('Too little for two neurons')
      const subaccount = sha256(concatBytes(neuron.subaccount, uint32(neurons.length)))
      const [from, to] = [neuronAccount(neuron.subaccount), neuronAccount(subaccount)]
      ledger.pay(from, to, amount - FEE)
      neuron.stake -= amount
      const { dissolveState, controller } = neuron
      const { id } = open(controller, subaccount, { dissolveState, stake: amount - FEE })
      return { Split: { created_neuron_id: [{ id }] } }
    }
    if (Spawn) {
      const spawned = (neuron.maturity * BigInt(Spawn.percentage_to_spawn[0] ?? 100)) / 100n
      if (spawned < ICP) fail('There is not enough maturity to spawn a new neuron')
      neuron.maturity -= spawned
      const subaccount = sha256(concatBytes(neuron.subaccount, uint32(neurons.length)))
      const spawnsAt = getNow() + SPAWNING_TIME
      const { id } = open(neuron.controller, subaccount, { maturity: spawned, spawnsAt })
      return { Spawn: { created_neuron_id: [{ id }] } }
    }
    if (StakeMaturity) {
      const staked = (neuron.maturity * BigInt(StakeMaturity.percentage_to_stake[0] ?? 100)) / 100n
      neuron.maturity -= staked
      neuron.stakedMaturity += staked
      const { maturity: maturity_e8s, stakedMaturity: staked_maturity_e8s } = neuron
      return { StakeMaturity: { maturity_e8s, staked_maturity_e8s } }
    }
    if (Disburse) {
      if (getDelay(neuron) > 0n) fail('The neuron is not dissolved')
      if (neuron.stake === 0n) fail('The neuron holds nothing')
      const from = neuronAccount(neuron.subaccount)
      ledger.pay(from, accountOf(neuron.controller), ledger.getBalance(from) - FEE)
      neuron.stake = 0n
      return { Disburse: { transfer_block_height: 1n } }
    }
    if (Follow) {
      neuron.followees.set(Follow.topic, Follow.followees)
      return { Follow: {} }
    }
    if (command.RefreshVotingPower) return { RefreshVotingPower: {} }
    return fail('Unknown command')
  }

  function explain<Value>(run: () => Value, toError: (error: object) => Value): Value {
    try {
      return run()
    } catch (error) {
      if (!(error instanceof GovernanceFailure)) throw error
      return toError({ error_message: error.message, error_type: 1 })
    }
  }

  const program: Program = {
    claim_or_refresh_neuron_from_account({
      controller: [controller],
      memo,
    }: {
      controller: Principal[]
      memo: bigint
    }) {
      const claim = () => {
        if (!controller) return fail('Nobody is named')
        const { id } = refresh(subaccountOf(controller, memo), controller)
        return { result: [{ NeuronId: { id } }] as object[] }
      }
      return explain(claim, failure => ({ result: [{ Error: failure }] }))
    },

    get_neuron_info_by_id_or_subaccount: (place: Place) =>
      explain<object>(
        () => ({ Ok: describe(find(place)) }),
        Err => ({ Err }),
      ),

    list_neurons: (_request: object, caller: Principal) => ({
      neuron_infos: [],
      full_neurons: neurons
        .filter(neuron => isOwner(neuron, caller) || isHotKey(neuron, caller))
        .map(neuron => describeWhole(release(neuron))),
      total_pages_available: [1n],
    }),

    manage_neuron(
      request: { id: NeuronId[]; neuron_id_or_subaccount: Place[]; command: Command[] },
      caller: Principal,
    ) {
      const manage = () => {
        const [NeuronId] = request.id
        const neuron = find(NeuronId ? { NeuronId } : request.neuron_id_or_subaccount[0])
        const [command = {}] = request.command
        // Anybody may have the coins counted.
        if (command.ClaimOrRefresh) {
          const { id } = refresh(neuron.subaccount)
          return { command: [{ ClaimOrRefresh: { refreshed_neuron_id: [{ id }] } }] as object[] }
        }
        const canFollow = isHotKey(neuron, caller) && command.Follow?.topic !== NEURON_MANAGEMENT
        if (!isOwner(neuron, caller) && !(command.Follow && canFollow)) {
          fail('Caller is not authorized')
        }
        return { command: [obey(neuron, command)] }
      }
      return explain(manage, failure => ({ command: [{ Error: failure }] }))
    },
  }

  function describe(neuron: Neuron) {
    const delay = getDelay(neuron)
    const state = neuron.spawnsAt ? 4 : isDissolving(neuron) ? 2 : delay > 0n ? 1 : 3
    return {
      ...common(neuron),
      dissolve_delay_seconds: delay,
      state,
      stake_e8s: neuron.stake + neuron.stakedMaturity,
      retrieved_at_timestamp_seconds: getNow(),
      voting_power: neuron.stake,
      age_seconds: 0n,
    }
  }

  const common = ({ id }: Neuron) => ({
    id: [{ id }],
    recent_ballots: [],
    voting_power_refreshed_timestamp_seconds: [],
    potential_voting_power: [],
    neuron_type: [],
    deciding_voting_power: [],
    created_timestamp_seconds: 0n,
    joined_community_fund_timestamp_seconds: [],
    eight_year_gang_bonus_base_e8s: [],
    visibility: [],
    known_neuron_data: [],
  })

  const describeWhole = (neuron: Neuron) => ({
    ...common(neuron),
    staked_maturity_e8s_equivalent: [neuron.stakedMaturity],
    controller: [neuron.controller],
    kyc_verified: true,
    not_for_profit: false,
    maturity_e8s_equivalent: neuron.maturity,
    cached_neuron_stake_e8s: neuron.stake,
    auto_stake_maturity: [neuron.autoStake],
    aging_since_timestamp_seconds: 0n,
    hot_keys: neuron.hotKeys,
    account: neuron.subaccount,
    maturity_disbursements_in_progress: [],
    dissolve_state: [neuron.dissolveState],
    followees: [...neuron.followees].map(([topic, followees]) => [topic, { followees }]),
    neuron_fees_e8s: 0n,
    transfer: [],
    spawn_at_timestamp_seconds: neuron.spawnsAt ? [neuron.spawnsAt] : [],
  })

  return {
    program,
    /** One that has earned something already. */
    stake(controller: Principal, nonce: bigint, fields: Partial<Neuron>): void {
      Object.assign(refresh(subaccountOf(controller, nonce), controller), fields)
    },
  }
}

class GovernanceFailure extends Error {}

const isOwner = ({ controller }: Neuron, caller: Principal): boolean =>
  controller.toText() === caller.toText()

const isHotKey = ({ hotKeys }: Neuron, caller: Principal): boolean =>
  hotKeys.some(key => key.toText() === caller.toText())

const isSame = (one: Uint8Array, other: Uint8Array): boolean =>
  one.length === other.length && one.every((byte, index) => byte === other[index])
