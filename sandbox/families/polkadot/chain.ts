import { ed25519 } from '@noble/curves/ed25519.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { u32 } from '@polkadot-api/substrate-bindings'
import { getExtrinsicDecoder } from '@polkadot-api/tx-utils'
import { createAccountChain } from '../../account-chain.ts'
import { hashOf } from '../../services/hash.ts'
import { type Call, Failure, type Ledger, runCall, type Situation } from './calls.ts'
import type { Network } from './networks.ts'

export type Extrinsic = {
  /** In hexadecimal, with a prefix. */
  raw: string
  sender: string
  call: Call
  fee: bigint
  amount: bigint
  recipient: string
  failure?: string | undefined
}

/** Why no node keeps a transaction. */
export class Refusal extends Error {}

const PERIOD = 64
const VERSION_LENGTH = 2
const KEY_LENGTH = 32
const SIGNATURE_LENGTH = 65
const PLAIN_LENGTH = 256
const SPEC_VERSION = 2_000_000
const TRANSACTION_VERSION = 15

export type PolkadotChain = ReturnType<typeof createPolkadotChain>

export function createPolkadotChain(network: Network, bank: string, validators: string[]) {
  const { unit, deposit, addressOf, builder, bytes } = network
  const minimumBond = 50n * unit
  const chain = createAccountChain<Extrinsic>({ [bank]: 10n ** 9n * unit })
  const decode = getExtrinsicDecoder(bytes)
  const callCodec = builder.buildDefinition(network.callType)

  const ledgers = new Map<string, Ledger>()
  const withdrawals = new Map<string, { sender: string; amount: bigint }>()
  let confirmed = new Map<string, Ledger>()
  let seenHeight = 0
  const keepTime = () => {
    chain.keepTime()
    if (chain.openHeight() === seenHeight) return
    seenHeight = chain.openHeight()
    confirmed = structuredClone(ledgers)
  }

  const getEra = () => Math.floor(Date.now() / network.eraLength)
  const getFee = (length: number) => unit / 1000n + BigInt(length) * (unit / 10_000_000n)
  const getHash = (height: number) => {
    if (height === 0) return network.genesis
    const block = chain.getBlock(height)
    return block && `0x${block.hash}`
  }

  const look = (sender: string, fee: bigint): Situation => {
    const ledger = ledgers.get(sender)
    const { balance = 0n } = chain.getCurrentAccount(sender) ?? {}
    return {
      sender,
      free: balance - (ledger?.total ?? 0n) - fee,
      deposit,
      minimumBond,
      era: getEra(),
      ledger,
      isValidator: address => validators.includes(address),
      exists: address => (chain.getCurrentAccount(address)?.balance ?? 0n) > 0n,
    }
  }

  function attempt(sender: string, call: Call, fee = 0n) {
    try {
      return { ...runCall(call, look(sender, fee)) }
    } catch (thrown) {
      if (!(thrown instanceof Failure)) throw thrown
      return { failure: thrown.message }
    }
  }

  function execute(raw: string, sender: string, call: Call, fee: bigint): void {
    const effect = attempt(sender, call, fee)
    const { payment, ledger, failure } = {
      payment: undefined,
      ledger: undefined,
      failure: undefined,
      ...effect,
    }
    if (call.value.type === 'withdraw_unbonded' && !failure) {
      const amount = (ledgers.get(sender)?.total ?? 0n) - (ledger?.total ?? 0n)
      withdrawals.set(hashRaw(raw), { sender, amount })
    }
    if (ledger) ledgers.set(sender, ledger)
    if (ledger === null) ledgers.delete(sender)
    const { recipient, amount } = payment ?? { recipient: '', amount: 0n }
    const transaction = { raw, sender, call, fee, recipient, amount, failure }
    chain.accept({ hash: hashRaw(raw), transaction, sender, fee, recipient, amount })
  }

  /** What the chain knows by itself, and the signature covers. */
  function findBirthHash(era: number): string {
    const period = 2 << (era & 15)
    if (period !== PERIOD) throw new Refusal('Invalid Transaction: its lifetime')
    const latest = chain.openHeight() - 1
    const phase = era >> 4
    const birth = latest - ((((latest - phase) % PERIOD) + PERIOD) % PERIOD)
    return getHash(birth) ?? ''
  }

  function submit(raw: string): string {
    const extrinsic = hexToBytes(raw.slice(2))
    const read = decode(raw)
    if (read.type !== 'signed') throw new Refusal('Invalid Transaction: not signed')
    const bodyStart = extrinsic.length - read.len
    const keyStart = bodyStart + VERSION_LENGTH
    const key = extrinsic.subarray(keyStart, keyStart + KEY_LENGTH)
    const signatureStart = keyStart + KEY_LENGTH
    const signature = extrinsic.subarray(signatureStart + 1, signatureStart + SIGNATURE_LENGTH)
    const extraStart = signatureStart + SIGNATURE_LENGTH
    const extra = extrinsic.subarray(extraStart, extrinsic.length - read.callData.length)
    const [low = 0, high = 0] = extra
    const signed = concatBytes(
      read.callData,
      extra,
      u32.enc(SPEC_VERSION),
      u32.enc(TRANSACTION_VERSION),
      hexToBytes(network.genesis.slice(2)),
      hexToBytes(findBirthHash(low + high * 256).slice(2)),
      Uint8Array.of(1),
      network.getTree().digest(),
    )
    const message = signed.length > PLAIN_LENGTH ? blake2b(signed, { dkLen: 32 }) : signed
    if (!ed25519.verify(signature, message, key)) {
      throw new Refusal('Transaction has a bad signature')
    }

    const sender = addressOf(key)
    const fee = getFee(extrinsic.length)
    const { sequence = 0 } = chain.getCurrentAccount(sender) ?? {}
    const nonce = Number(read.extra.CheckNonce)
    if (nonce !== sequence) {
      throw new Refusal(
        nonce < sequence ? 'Transaction is outdated' : 'Transaction will be valid in the future',
      )
    }
    if (look(sender, fee).free < 0n) {
      throw new Refusal('Inability to pay some fees (e.g. account balance too low)')
    }
    execute(raw, sender, read.call, fee)
    return hashRaw(raw)
  }

  return {
    ...chain,
    network,
    validators,
    deposit,
    minimumBond,
    keepTime,
    getEra,
    getFee,
    getHash,
    submit,
    /** What had finished unbonding when the transaction took it. */
    findWithdrawal: (hash: string) => withdrawals.get(hash),
    getLedger: (address: string) => confirmed.get(address),
    listLedgers: () => [...confirmed],
    /** Nothing where the call would succeed. */
    findFailure: (sender: string, call: Uint8Array) => {
      const { failure } = { failure: undefined, ...attempt(sender, callCodec.dec(call)) }
      return failure
    },
    /** Money that comes by itself. */
    pay(recipient: string, amount: bigint): void {
      const value = { dest: { value: recipient }, value: amount }
      const call = { type: 'Balances', value: { type: 'transfer_keep_alive', value } }
      execute(`0x${hashOf(`${recipient} ${chain.openHeight()} ${amount}`)}`, bank, call, 0n)
    },
  }
}

export const hashRaw = (raw: string): string =>
  `0x${bytesToHex(blake2b(hexToBytes(raw.slice(2)), { dkLen: 32 }))}`
