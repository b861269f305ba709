import { AccountIdentifier } from '@icp-sdk/canisters/ledger/icp'
import { NnsGovernanceCanister, type NnsGovernanceCanisterOptions } from '@icp-sdk/canisters/nns'
import { Cbor, IC_REQUEST_DOMAIN_SEPARATOR, requestIdOf } from '@icp-sdk/core/agent'
import { IDL } from '@icp-sdk/core/candid'
import { Secp256k1KeyIdentity } from '@icp-sdk/core/identity/secp256k1'
import { Principal } from '@icp-sdk/core/principal'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { addressOfKey, isLedgerAccount, principalOfKey } from '#coins/internet_computer/address.ts'
import { encodeArguments } from '#coins/internet_computer/node/ask-canister.ts'
import { describeNeuronCall } from '#coins/internet_computer/staking/manage-neuron.ts'
import { combine } from '#coins/internet_computer/transaction/craft-transaction.ts'
import type { IcpMode, NeuronFields } from '#coins/internet_computer/transaction.ts'
import { getMethod } from './interfaces.ts'

// What the wallet writes, against the network's own libraries.

const identity = Secp256k1KeyIdentity.fromSecretKey(new Uint8Array(32).fill(7))
const publicKey = bytesToHex(new Uint8Array(identity.getPublicKey().toRaw()))

test('a key has the principal and the account that the library gives it', () => {
  const principal = identity.getPrincipal()
  expect(principalOfKey(publicKey).toText()).toBe(principal.toText())
  const address = addressOfKey(publicKey)
  expect(address).toBe(AccountIdentifier.fromPrincipal({ principal }).toHex())
  expect(isLedgerAccount(address.toUpperCase())).toBe(true)
  expect(isLedgerAccount(address.replace(/.$/, last => (last === '0' ? '1' : '0')))).toBe(false)
  expect(isLedgerAccount(`${address}00`)).toBe(false)
})

test('a signed call has the bytes of the library', async () => {
  const content = {
    request_type: 'call',
    method_name: 'transfer',
    arg: Uint8Array.of(1, 2, 3),
    sender: identity.getPrincipal().toUint8Array(),
    ingress_expiry: 1_800_000_000_000_000_000n,
  }
  const signature = await identity.sign(
    concatBytes(IC_REQUEST_DOMAIN_SEPARATOR, requestIdOf(content)),
  )
  const signed = combine(
    bytesToHex(Cbor.encode({ content })),
    [bytesToHex(new Uint8Array(signature))],
    publicKey,
  )
  const request = { body: content } as unknown as Parameters<typeof identity.transformRequest>[0]
  const { body } = (await identity.transformRequest(request)) as { body: object }
  expect(Cbor.decode(hexToBytes(signed))).toEqual(Cbor.decode(Cbor.encode(body)))
})

const neuronId = 12_345_678_901_234_567_890n
const friend = Principal.fromText('aaaaa-aa')
type Library = ReturnType<typeof NnsGovernanceCanister.create>

test.each<[IcpMode, NeuronFields, (library: Library) => Promise<unknown>]>([
  ['start_dissolving', {}, library => library.startDissolving(neuronId)],
  ['stop_dissolving', {}, library => library.stopDissolving(neuronId)],
  [
    'increase_dissolve_delay',
    { additionalDissolveDelay: '86400' },
    library => library.increaseDissolveDelay({ neuronId, additionalDissolveDelaySeconds: 86_400 }),
  ],
  [
    'auto_stake_maturity',
    { autoStakeMaturity: true },
    library => library.autoStakeMaturity({ neuronId, autoStake: true }),
  ],
  [
    'add_hot_key',
    { hotKeyToAdd: friend.toText() },
    library => library.addHotkey({ neuronId, principal: friend }),
  ],
  [
    'remove_hot_key',
    { hotKeyToRemove: friend.toText() },
    library => library.removeHotkey({ neuronId, principal: friend }),
  ],
  ['disburse', {}, library => library.disburse({ neuronId })],
  ['split_neuron', {}, library => library.splitNeuron({ neuronId, amount: 250_000_000n })],
  [
    'spawn_neuron',
    { percentageToSpawn: '40' },
    library => library.spawnNeuron({ neuronId, percentageToSpawn: 40 }),
  ],
  [
    'stake_maturity',
    { percentageToStake: '30' },
    library => library.stakeMaturity({ neuronId, percentageToStake: 30 }),
  ],
  [
    'follow',
    { followTopic: 'Governance', followeesIds: ['27', '28'] },
    library => library.setFollowees({ neuronId, topic: 4, followees: [27n, 28n] }),
  ],
  ['refresh_voting_power', {}, library => library.refreshVotingPower({ neuronId })],
  ['list_neurons', {}, library => library.listNeurons({ certified: true })],
])('%s asks the network for what the library asks', async (mode, fields, ask) => {
  const asked = await record(ask)
  const all = { ...fields, neuronId: String(neuronId) }
  const { method, value } = describeNeuronCall(mode, all, 250_000_000n)
  const { argTypes } = getMethod('governance', method.name)
  expect(asked.methodName).toBe(method.name)
  expect(IDL.decode(argTypes, encodeArguments(method, [value]))).toEqual(
    IDL.decode(argTypes, asked.arg),
  )
})

type Call = { methodName: string; arg: Uint8Array }

/** What the library would send. */
async function record(ask: (library: Library) => Promise<unknown>): Promise<Call> {
  const calls: Call[] = []
  const keep = async (_canister: unknown, call: Call) => {
    calls.push(call)
    throw new Error('enough')
  }
  const agent = { call: keep, update: keep, query: keep, rootKey: new Uint8Array() }
  const options = { agent } as unknown as NnsGovernanceCanisterOptions
  await ask(NnsGovernanceCanister.create(options)).catch(() => undefined)
  const [call] = calls
  if (!call) throw new Error('The library asked nothing')
  return call
}
