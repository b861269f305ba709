import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { readLedgerAmount } from '../amounts.ts'
import {
  getActors,
  type LedgerNode,
  listInputs,
  type PreparedTransaction,
} from './prepared-transaction.ts'
import { type Message, readMessage } from './read-message.ts'

/** What the user has agreed to. */
export type WantedTransfer = {
  sender: string
  receiver: string
  /** In the coin's smallest unit. */
  amount: bigint
  instrument: { id: string; admin?: string | undefined }
  memo?: string | undefined
  /** The latest time at which it may be accepted, in milliseconds. */
  latestEnd?: number
}

export type Wanted = {
  party: string
  choice: string
  transfer: WantedTransfer
  /** The offer that the transaction acts on. */
  contractId?: string
}

/**
 * Throws unless the transaction does what the user wants, and nothing else. The device shows parts of it
 * only, and the gateway could have prepared anything.
 */
export function checkPrepared(
  prepared: PreparedTransaction,
  wanted: Wanted,
  trustedPackages: readonly string[],
): void {
  const { nodes, transaction } = prepared
  const [rootId, ...otherRoots] = transaction.texts(2)
  const root = nodes.find(({ id }) => id === rootId)
  const { party, choice } = wanted

  expect(root?.kind === 'exercise' && otherRoots.length === 0, 'it does more than one thing')
  expect(new Set(nodes.map(({ id }) => id)).size === nodes.length, 'a part of it stands twice')
  expect(root.content.text(9) === choice, `it is no ${choice}`)
  expect(isOnly(getActors(prepared), party), 'it acts for somebody else')
  expect(isOnly(root.content.texts(7), party), 'somebody else acts in it')
  const foreign = nodes.flatMap(listPackages).find(id => !trustedPackages.includes(id))
  expect(foreign === undefined, `it runs the unknown program ${foreign}`)

  const contractId = root.content.text(2)
  if (wanted.contractId === undefined) {
    checkTransfer(readField(readFields(root.content.find(10)), 'transfer'), wanted.transfer)
    return
  }
  expect(contractId === wanted.contractId, 'it is about another offer')
  const offer = listInputs(prepared).find(({ contract }) => contract.text(2) === contractId)
  checkTransfer(readField(readFields(offer?.contract.find(5)), 'transfer'), wanted.transfer)
}

function expect(isTrue: boolean | undefined, problem: string): asserts isTrue {
  if (!isTrue)
    throw new UntrueChainData(`The prepared transaction is not what was asked for: ${problem}`)
}

const isOnly = (parties: string[], party: string) => parties.length === 1 && parties[0] === party

/** Of the contract's program, and of the interface through which it is used. */
function listPackages({ kind, content }: LedgerNode): string[] {
  if (kind === 'rollback') return []
  const identifiers = [content.find(4), kind === 'create' ? undefined : content.find(8)]
  return identifiers.flatMap(identifier => (identifier ? [readMessage(identifier).text(1)] : []))
}

function checkTransfer(value: Uint8Array | undefined, wanted: WantedTransfer): void {
  const transfer = readFields(value)
  const readText = (fields: Fields, name: string, type: number) =>
    readValue(readField(fields, name), type)?.text
  const instrument = readFields(readField(transfer, 'instrumentId'))
  const { id, admin } = wanted.instrument

  expect(readText(transfer, 'sender', PARTY) === wanted.sender, 'another sender')
  expect(readText(transfer, 'receiver', PARTY) === wanted.receiver, 'another recipient')
  const amount = readText(transfer, 'amount', NUMERIC) ?? ''
  expect(readLedgerAmount(amount) === wanted.amount, 'another amount')
  expect(readText(instrument, 'id', TEXT) === id, 'another asset')
  expect(!admin || readText(instrument, 'admin', PARTY) === admin, 'an asset of another issuer')
  if (wanted.latestEnd !== undefined) {
    const end = readValue(readField(transfer, 'executeBefore'), TIMESTAMP)?.bytes
    const micros = end && new DataView(end.slice().buffer).getBigInt64(0, true)
    expect(!!micros && Number(micros / 1000n) <= wanted.latestEnd, 'a later end')
  }
  if (wanted.memo !== undefined) {
    expect((readReason(readField(transfer, 'meta')) ?? '') === wanted.memo, 'another comment')
  }
}

/** By this name, programs of the ledger find what a payment is for. */
const REASON_KEY = 'splice.lfdecentralizedtrust.org/reason'

function readReason(meta: Uint8Array | undefined): string | undefined {
  const entries = readValue(readField(readFields(meta), 'values'), TEXT_MAP)?.message.messages(1)
  const entry = entries?.find(one => one.text(1) === REASON_KEY)
  return readValue(entry?.find(2), TEXT)?.text
}

// Types of values, by the numbers of their fields.
const TIMESTAMP = 5
const NUMERIC = 6
const PARTY = 7
const TEXT = 8
const TEXT_MAP = 12
const RECORD = 14

function readValue(value: Uint8Array | undefined, type: number) {
  const data = value && readMessage(value).find(type)
  if (!data) return undefined
  return {
    bytes: data,
    message: readMessage(data),
    get text() {
      return new TextDecoder().decode(data)
    },
  }
}

type Fields = Message[]
const readFields = (value: Uint8Array | undefined): Fields =>
  readValue(value, RECORD)?.message.messages(2) ?? []

function readField(fields: Fields, name: string): Uint8Array | undefined {
  const found = fields.filter(field => field.text(1) === name)
  expect(found.length < 2, `${name} stands twice`)
  return found[0]?.find(2)
}
