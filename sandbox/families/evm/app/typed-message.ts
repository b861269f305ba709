import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { readBytes } from '../../../device/bytes.ts'
import { StatusError } from '../../../device/device-app.ts'
import { DOMAIN } from '../typed-descriptors.ts'
import { writeAmount, writeTime } from './amounts.ts'
import { describeReadableCall, toAddress, writeAddress, writeTokens } from './describe-call.ts'
import type { Knowledge } from './knowledge.ts'
import { fromNumber, toNumber } from './rlp.ts'
import { kindOf, readCallInfo, readFilter, readMessageInfo, type ShownAs } from './typed-filters.ts'
import {
  hashStruct,
  isNegative,
  readStructField,
  type StructField,
  type Structs,
  type Walk,
  type Wanted,
  writeStruct,
} from './typed-hash.ts'

type Shown = ShownAs & { value: Uint8Array; field: StructField }

const ROOT = 0x00
const LIST = 0x0f
const OWN_CONTRACT_SLOT = 255

/** A message after EIP-712 as it comes in: its types, then the domain's values, then its own. */
export function createTypedMessage(knowledge: Knowledge) {
  const structs: Structs = new Map()
  const hashes = new Map<'domain' | 'message', Uint8Array>()
  const domain = { chainId: 0, verifyingContract: `0x${'00'.repeat(20)}` }
  const shown: Shown[] = []
  const filtered = new Set<string>()
  /** By the index of each call in the message: whether it goes to the message's own contract. */
  const calls = new Map<number, boolean>()
  let walk: { part: 'domain' | 'message'; steps: Walk; wanted: Wanted } | undefined
  let received = new Uint8Array()
  let next: ShownAs | undefined
  let info: { title: string; count: number } | undefined
  let discarded = ''

  const place = () => ({
    chainId: domain.chainId,
    contract: knowledge.implementationOf(domain.chainId, domain.verifyingContract),
    schema: [...structs.keys()]
      .filter(name => name !== DOMAIN)
      .map(name => writeStruct(structs, name))
      .sort()
      .join(),
  })

  const start = (name: string): undefined => {
    if (walk) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const part = name === DOMAIN ? 'domain' : 'message'
    const steps = hashStruct(structs, name)
    follow(part, steps, steps.next())
  }

  const follow = (
    part: 'domain' | 'message',
    steps: Walk,
    step: IteratorResult<Wanted, Uint8Array>,
  ): void => {
    walk = step.done ? undefined : { part, steps, wanted: step.value }
    if (step.done) hashes.set(part, step.value)
  }

  const bring = (value: number | Uint8Array): undefined => {
    const isList = typeof value === 'number'
    if (!walk || walk.wanted.isList !== isList) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const { part, steps, wanted } = walk
    const { path, field, length } = wanted
    if (isList && length !== undefined && length !== value)
      throw new StatusError(StatusCodes.INCORRECT_DATA)
    if (!isList) {
      if (part === 'domain' && path === 'chainId') domain.chainId = Number(toNumber(value))
      if (part === 'domain' && path === 'verifyingContract')
        domain.verifyingContract = toAddress(value)
      if (next) shown.push({ ...next, value, field })
      next = undefined
    }
    follow(part, steps, steps.next(value))
  }

  return {
    hasValues: () => walk !== undefined || hashes.size > 0,

    define({ p2, data }: Apdu): undefined {
      const name = new TextDecoder().decode(data)
      if (p2 === 0) return void structs.set(name, [])
      const latest = [...structs.values()].at(-1)
      if (!latest) throw new StatusError(StatusCodes.SW_BAD_STATE)
      latest.push(readStructField(data))
    },

    implement({ p1, p2, data }: Apdu): undefined {
      if (p2 === ROOT) return start(new TextDecoder().decode(data))
      if (p2 === LIST) return bring(readBytes(data).number(1))
      received = Uint8Array.of(...received, ...data)
      if (p1 === 1) return undefined
      const reader = readBytes(received)
      received = new Uint8Array()
      const value = reader.take(reader.number(2))
      if (reader.rest().length > 0) throw new StatusError(StatusCodes.INCORRECT_LENGTH)
      return bring(value)
    },

    filter({ p1, p2, data }: Apdu): undefined {
      const kind = kindOf(p2)
      if (kind === 'activation') return undefined
      if (kind === 'message-info') {
        info = readMessageInfo(data, place())
        return undefined
      }
      if (kind === 'calldata-info') {
        const { index, isToOwnContract } = readCallInfo(data, place())
        calls.set(index, isToOwnContract)
        return undefined
      }
      if (kind === 'discarded-path') {
        const reader = readBytes(data)
        discarded = new TextDecoder().decode(reader.take(reader.number(1)))
        return undefined
      }
      // An empty list has no value to wait for.
      const path = p1 === 1 ? discarded : walk?.wanted.path
      if (!kind || !path) throw new StatusError(StatusCodes.SW_BAD_STATE)
      const filter = readFilter(kind, data, place(), path)
      filtered.add(path)
      if (p1 !== 1) next = filter
    },

    /** Both hashes, and the lines to show; none when the message came without a description. */
    finish() {
      const [domainHash, messageHash] = [hashes.get('domain'), hashes.get('message')]
      if (!domainHash || !messageHash) throw new StatusError(StatusCodes.SW_BAD_STATE)
      if (info && info.count !== filtered.size) throw new StatusError(StatusCodes.INCORRECT_DATA)
      const content = info && describe()
      const lines = info && content && [info.title, ...content]
      return { domainHash, messageHash, lines }
    },
  }

  /** Nothing when a call in the message cannot be told. */
  function describe(): string[] | undefined {
    const { chainId, verifyingContract } = domain
    const writeCall = ({ slot, value: data }: Shown): string[] | undefined => {
      const find = (kind: ShownAs['kind']) =>
        shown.find(one => one.kind === kind && one.slot === slot)?.value
      const own = hexToBytes(verifyingContract.slice(2))
      const to = calls.get(slot) ? own : find('calldata-callee')
      const value = find('calldata-amount') ?? new Uint8Array()
      const target = Number(toNumber(find('calldata-chain-id') ?? fromNumber(BigInt(chainId))))
      if (!to) return undefined
      const { ticker } = knowledge.findNetwork(target)
      const paid = toNumber(value) ? [`Pays: ${writeAmount(toNumber(value), 18, ticker)}`] : []
      if (!data.length) return [...paid, `To: ${writeAddress(knowledge, target, toAddress(to))}`]
      const lines = describeReadableCall(knowledge, { chainId: target, from: own, to, value, data })
      return lines && [...lines, ...paid]
    }
    /** In a list, each amount has the token of its own element. */
    const tokenOf = (amount: Shown): string => {
      const alike = shown.filter(({ slot }) => slot === amount.slot)
      const order = alike.filter(({ kind }) => kind === 'amount').indexOf(amount)
      const token = alike.filter(({ kind }) => kind === 'token')[order]
      if (token) return toAddress(token.value)
      return amount.slot === OWN_CONTRACT_SLOT ? verifyingContract : 'an unknown token'
    }
    const write = (one: Shown): string => {
      const { kind, value, field } = one
      if (kind === 'amount')
        return writeTokens(knowledge, chainId, tokenOf(one), toNumber(value), true)
      if (kind === 'datetime') return writeTime(toNumber(value))
      if (kind === 'trusted-name') return writeAddress(knowledge, chainId, toAddress(value))
      return writeLeaf(field, value)
    }
    const lines = shown.map(one => {
      if (one.kind === 'calldata-value') return writeCall(one)
      // A token stands beside its amount, and the other parts of a call in the call.
      const isBeside = one.kind === 'token' || one.kind.startsWith('calldata-')
      return isBeside ? [] : [`${one.label}: ${write(one)}`]
    })
    return lines.every(line => line) ? lines.flatMap(line => line ?? []) : undefined
  }
}

function writeLeaf(field: StructField, value: Uint8Array): string {
  const { base } = field
  if (isNegative(field, value)) return String(BigInt.asIntN(field.size * 8, toNumber(value)))
  if (base === 'string') return new TextDecoder().decode(value)
  if (base === 'bool') return toNumber(value) ? 'Yes' : 'No'
  return base === 'int' || base === 'uint' ? String(toNumber(value)) : `0x${bytesToHex(value)}`
}
