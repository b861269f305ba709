import { Cbor } from '@icp-sdk/core/agent'
import { Principal } from '@icp-sdk/core/principal'
import { hexToBytes } from '@noble/hashes/utils.js'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { getNeurons, type IcpAccount, type IcpNeuron } from '../account.ts'
import { getNeuronAccount, getNeuronSubaccount, principalOfKey } from '../address.ts'
import { ICPStakeNotRefreshed } from '../errors.ts'
import { askCanister, decodeAnswer, readNetworkTime, unwrap } from '../node/ask-canister.ts'
import { buildCall, callCanister, clean } from '../node/call-canister.ts'
import {
  type CanisterMethod,
  claimNeuron,
  getLedgerBalance,
  getNeuronInfo,
  manageNeuron,
} from '../node/canisters.ts'
import { isStake } from './label-operations.ts'

// Coins that have reached a neuron's account count as its stake once somebody asks the governance canister
// to look there. Anybody may: it costs nothing and needs no signature.

/** Milliseconds. The next sync tries again. */
const PATIENCE = 20_000

/** By place and sum: whether the network counts it, as it has said once in the life of the page. */
const answers = new Map<string, boolean>()

/** The account's neurons, as far as they are known without its device. */
export async function settleNeurons(
  context: CoinApiContext,
  account: IcpAccount,
): Promise<IcpNeuron[]> {
  const owner = principalOfKey(account.xpub ?? '')
  const known = getNeurons(account).fullNeurons
  // The ledger has what the index has not read yet, but not what is still being sent.
  const sent = account.pendingOperations.filter(({ sending }) => !sending)
  const stakes = [...sent, ...account.operations].filter(one => isStake(one) && !one.hasFailed)
  const paid = new Set(stakes.map(({ recipients }) => recipients[0] ?? ''))
  for (const { accountIdentifier } of known) paid.delete(accountIdentifier)
  const places = [
    ...known.map(neuron => ({ neuron, place: neuron.accountIdentifier })),
    ...[...paid].map(place => ({ neuron: undefined, place })),
  ]
  const found = await Promise.all(
    places.map(async ({ neuron, place }) => {
      const payments = stakes.filter(({ recipients }) => recipients[0] === place)
      try {
        return await settleNeuron(context, { place, payments, neuron, owner })
      } catch (error) {
        context.logger('icp', `the neuron at ${place} has to wait`, String(error))
        return neuron
      }
    }),
  )
  return found.filter(neuron => neuron !== undefined)
}

type Place = {
  place: string
  payments: Operation[]
  neuron: IcpNeuron | undefined
  owner: Principal
}

async function settleNeuron(context: CoinApiContext, { place, payments, neuron, owner }: Place) {
  const nonce = findNonce(place, payments, owner)
  const id = neuron?.id
  if (nonce === undefined && id === undefined) return neuron
  const question =
    id !== undefined
      ? { NeuronId: { id } }
      : { Subaccount: getNeuronSubaccount(owner, nonce ?? 0n) }
  // Where the coins of a part that was split off lie, only the device's next question tells.
  const held = place ? await readHeld(context, place) : undefined
  const isCounted =
    held !== undefined &&
    (held <= (neuron?.stake ?? 0n) ||
      (await haveCounted(context, `${place} ${held}`, async () => {
        if (nonce !== undefined) await claimOrRefresh(context, owner, nonce)
        else if (id !== undefined) await refreshNeuron(context, id)
      })))
  const info = await readNeuron(context, question)
  return info
    ? mergeInfo(neuron ?? startNeuron(place, owner), info, isCounted ? held : undefined)
    : neuron
}

async function readHeld(context: CoinApiContext, place: string): Promise<bigint> {
  type Answer = { e8s: bigint }
  return (await askCanister<Answer>(context, getLedgerBalance, { account: hexToBytes(place) })).e8s
}

async function haveCounted(
  context: CoinApiContext,
  sum: string,
  count: () => Promise<void>,
): Promise<boolean> {
  const known = answers.get(sum)
  if (known !== undefined) return known
  try {
    await count()
    answers.set(sum, true)
    return true
  } catch (error) {
    context.logger('icp', `nobody counts ${sum}`, String(error))
    // Such as what is too little for a neuron. All else is worth another try.
    if (isErrorNamed(error, 'ICPStakeNotRefreshed')) answers.set(sum, false)
    return false
  }
}

/** The number that its owner has given the neuron with the first payment. */
function findNonce(
  place: string,
  payments: readonly Operation[],
  owner: Principal,
): bigint | undefined {
  return payments
    .map(({ extra }) => BigInt(extra.memo ?? 0))
    .find(memo => memo > 0n && getNeuronAccount(owner, memo) === place)
}

type NeuronInfo = {
  id: [] | [{ id: bigint }]
  state: number
  stake_e8s: bigint
  dissolve_delay_seconds: bigint
}

async function readNeuron(context: CoinApiContext, place: object): Promise<NeuronInfo | undefined> {
  type Answer = { Ok: NeuronInfo } | { Err: { error_message: string; error_type: number } }
  const answer = await askCanister<Answer>(context, getNeuronInfo, place)
  return 'Ok' in answer ? answer.Ok : undefined
}

const startNeuron = (accountIdentifier: string, owner: Principal): IcpNeuron => ({
  accountIdentifier,
  stake: 0n,
  maturityE8sEquivalent: 0n,
  stakedMaturityE8sEquivalent: 0n,
  autoStakeMaturity: false,
  controller: owner.toText(),
  hotKeys: [],
  followees: [],
  isPartlyKnown: true,
})

/** The network's names for states, by its numbers. */
const DISSOLVING = 2
const DISSOLVED = 3
const SPAWNING = 4

/** What only the owner may know stays as the device's last question has told it. */
function mergeInfo(
  neuron: IcpNeuron,
  { id, state, stake_e8s, dissolve_delay_seconds }: NeuronInfo,
  /** The coins of the neuron, where all of them count. */
  held: bigint | undefined,
): IcpNeuron {
  const delay = Number(dissolve_delay_seconds)
  const endsAt = Math.round(Date.now() / 1000) + delay
  const neuronId = unwrap(id)?.id
  const { spawnsAt: _, ...rest } = neuron
  return {
    ...rest,
    ...(neuronId !== undefined && { id: neuronId }),
    ...splitSum(neuron, stake_e8s, held, state === DISSOLVED),
    dissolveState: state === DISSOLVING ? { endsAt } : { delay },
    ...(state === SPAWNING && { spawnsAt: neuron.spawnsAt ?? endsAt }),
  }
}

type Amounts = 'stake' | 'maturityE8sEquivalent' | 'stakedMaturityE8sEquivalent'

/** The network tells coins and staked rewards as one sum. Of a dissolved neuron, no rewards are staked. */
function splitSum(
  { maturityE8sEquivalent: free, stakedMaturityE8sEquivalent: staked }: IcpNeuron,
  sum: bigint,
  held: bigint | undefined,
  isDissolved: boolean,
): Partial<Pick<IcpNeuron, Amounts>> {
  if (held === undefined) return { stake: positive(sum - staked) }
  return isDissolved
    ? { stake: held, maturityE8sEquivalent: free + staked, stakedMaturityE8sEquivalent: 0n }
    : { stake: held, stakedMaturityE8sEquivalent: positive(sum - held) }
}

/** Makes a neuron of what was paid to its account, or counts what came later. Gives its id. */
export async function claimOrRefresh(
  context: CoinApiContext,
  controller: Principal,
  memo: bigint,
): Promise<bigint | undefined> {
  type Answer = {
    result: [] | [{ Error: { error_message: string } } | { NeuronId: { id: bigint } }]
  }
  const value = { controller: [controller], memo }
  const answer = await callUnsigned<Answer>(context, claimNeuron, value)
  const result = unwrap(answer.result)
  if (result && 'Error' in result) throw refuse(result.Error.error_message)
  return result?.NeuronId.id
}

/** The same for a neuron whose number nobody knows any more. */
export async function refreshNeuron(context: CoinApiContext, id: bigint): Promise<void> {
  type Answer = { command: [] | [{ Error: { error_message: string } } | object] }
  const value = {
    id: [],
    neuron_id_or_subaccount: [{ NeuronId: { id } }],
    command: [{ ClaimOrRefresh: { by: [{ NeuronIdOrSubaccount: {} }] } }],
  }
  const answer = await callUnsigned<Answer>(context, manageNeuron, value)
  const result = unwrap(answer.command)
  if (result && 'Error' in result) throw refuse(result.Error.error_message)
}

function refuse(message: string): Error {
  const reason = clean(message)
  return new ICPStakeNotRefreshed(reason, { reason })
}

async function callUnsigned<Answer>(
  context: CoinApiContext,
  method: CanisterMethod,
  value: object,
): Promise<Answer> {
  const sender = Principal.anonymous()
  const content = buildCall(method, value, { sender, now: await readNetworkTime(context) })
  const reply = await callCanister(context, Cbor.encode({ content }), { patience: PATIENCE })
  return decodeAnswer<Answer>(method, reply)
}
