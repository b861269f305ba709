import type { CoinApiContext } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { getNeurons, type IcpAccount, type IcpNeurons } from '../account.ts'
import { ICPGovernanceRejected } from '../errors.ts'
import { decodeAnswer, decodeArgument, unwrap } from '../node/ask-canister.ts'
import { callCanister, clean, readContent } from '../node/call-canister.ts'
import { manageNeuron } from '../node/canisters.ts'
import { applyNeuronAction } from '../staking/apply-action.ts'
import { readNeuronList } from '../staking/read-neurons.ts'
import type { IcpTransaction } from '../transaction.ts'
import { hashSigned, readSigned } from './broadcast.ts'

/** What such an operation tells in its `extra` once it is done. */
export type NeuronCallResult = { neurons: IcpNeurons; createdNeuronId?: string }

/** The operation tells the neurons as they are by then: no history will. */
export async function sendNeuronCall(
  context: CoinApiContext,
  account: IcpAccount,
  operation: Operation,
  signature: string,
): Promise<Operation> {
  const { transaction } = operation.extra as { transaction: IcpTransaction }
  const { call, question } = readSigned(signature)
  const reply = await callCanister(context, call, { question })
  const result =
    transaction.mode === 'list_neurons'
      ? { neurons: { fullNeurons: readNeuronList(reply), lastUpdatedMSecs: Date.now() } }
      : readResult(account, transaction, call, reply)
  return { ...operation, hash: hashSigned(signature), extra: { ...operation.extra, ...result } }
}

type Created = { created_neuron_id: [] | [{ id: bigint }] }
type Command = Partial<{
  Error: { error_message: string }
  Split: Created
  Spawn: Created
  StakeMaturity: { maturity_e8s: bigint; staked_maturity_e8s: bigint }
}>

function readResult(
  account: IcpAccount,
  { mode = 'send', amount: _, ...fields }: IcpTransaction,
  call: Uint8Array,
  reply: Uint8Array,
): NeuronCallResult {
  const answer = decodeAnswer<{ command: [] | [Command] }>(manageNeuron, reply)
  const { Error: failure, Split, Spawn, StakeMaturity } = unwrap(answer.command) ?? {}
  if (failure) {
    const reason = clean(failure.error_message)
    throw new ICPGovernanceRejected(reason, { reason })
  }
  const created = Split ?? Spawn
  const createdNeuronId = created && unwrap(created.created_neuron_id)?.id
  const maturity = StakeMaturity && {
    free: StakeMaturity.maturity_e8s,
    staked: StakeMaturity.staked_maturity_e8s,
  }
  const known = getNeurons(account)
  const action = { ...fields, mode, amount: readSplitAmount(call) }
  const now = Math.round(Date.now() / 1000)
  const outcome = { createdNeuronId, maturity }
  return {
    neurons: {
      ...known,
      fullNeurons: applyNeuronAction(known.fullNeurons, action, outcome, now),
    },
    ...(createdNeuronId !== undefined && { createdNeuronId: String(createdNeuronId) }),
  }
}

/** Nothing is spent, so the operation does not have it. */
function readSplitAmount(call: Uint8Array): bigint {
  type Request = { command: [] | [{ Split?: { amount_e8s: bigint } }] }
  const { command } = decodeArgument<Request>(manageNeuron, readContent(call).arg)
  return unwrap(command)?.Split?.amount_e8s ?? 0n
}
