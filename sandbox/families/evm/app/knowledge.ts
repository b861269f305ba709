import { bytesToHex } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { readBytes } from '../../../device/bytes.ts'
import { type AppContext, StatusError } from '../../../device/device-app.ts'
import { isSigned, SIGNATURE_LENGTH } from '../../../services/signed-data.ts'
import {
  type CallDescription,
  type CallField,
  type CallInfo,
  hashFields,
  type NameInfo,
  type NetworkInfo,
  type ProxyInfo,
  type VerdictInfo,
} from '../descriptors.ts'

type Token = { chainId: number; address: string; ticker: string; decimals: number }
type DescribedCall = { info: CallInfo; fields: Uint8Array[] }

/** Which certificate the device must have got before it believes a descriptor. */
export const CertificateUsage = { trustedName: 4, check: 10, calldata: 11, network: 12 } as const

const SIGNATURE_TAG = [0x15]
const CALLDATA_SIGNATURE_TAG = [0x81, 0xff]
const TOKEN_SLOTS = 5

export type Knowledge = ReturnType<typeof createKnowledge>

/** What an app knows before anybody tells it: its own network, and calls by contract and selector. */
export type OwnKnowledge = {
  network: NetworkInfo
  calls?: Record<string, Record<string, CallDescription>>
  /** Addresses that pay fees for a token with few decimals, and their units in one of the token's. */
  feeAdapters?: Record<string, { token: string; scale: bigint }>
}

/** All that the app was told since it opened, and that it may show. */
export function createKnowledge(
  { certificates }: Pick<AppContext, 'certificates'>,
  { network, calls: ownCalls = {}, feeAdapters = {} }: OwnKnowledge,
) {
  const tokens: Token[] = []
  const names: NameInfo[] = []
  const networks = [network]
  const proxies: ProxyInfo[] = []
  const contacts = new Map<string, string>()
  let calls: DescribedCall[] = []
  let verdict: string[] = []
  let slot = 0
  let challenge = ''

  /** The record in a signed descriptor. */
  const open = <Info>(payload: Uint8Array, usage: number, tag = SIGNATURE_TAG): Info => {
    const end = payload.length - SIGNATURE_LENGTH
    const head = Uint8Array.of(...tag, SIGNATURE_LENGTH)
    const data = payload.slice(0, end - head.length)
    const isTagged = bytesToHex(payload.slice(end - head.length, end)) === bytesToHex(head)
    if (!certificates.has(usage)) throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
    if (!isTagged || !isSigned(data, payload.slice(end)))
      throw new StatusError(StatusCodes.INCORRECT_DATA)
    return JSON.parse(new TextDecoder().decode(data))
  }

  /** Descriptors for one request only must hold the last challenge. */
  const checkChallenge = (info: { challenge: string }): void => {
    if (info.challenge && info.challenge !== challenge)
      throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
  }

  const implementationOf = (chainId: number, contract: string): string =>
    proxies.find(one => one.chainId === chainId && one.proxy === contract)?.implementation ??
    contract

  return {
    implementationOf,
    /** What a fee takes from whom, at most. */
    readTokenFee(address: string, fee: bigint): { token: string; amount: bigint } {
      const { token, scale } = feeAdapters[address] ?? { token: address, scale: 1n }
      return { token, amount: (fee + scale - 1n) / scale }
    },

    takeChallenge(): Uint8Array {
      const bytes = crypto.getRandomValues(new Uint8Array(4))
      challenge = bytesToHex(bytes)
      return bytes
    },

    /** Answers with the place that the token got; the oldest one makes room. */
    addToken(payload: Uint8Array): Uint8Array {
      const reader = readBytes(payload)
      const data = reader.take(reader.number(1) + 20 + 4 + 4)
      if (!isSigned(data, reader.rest())) throw new StatusError(StatusCodes.INCORRECT_DATA)
      const described = readBytes(data)
      const ticker = new TextDecoder().decode(described.take(data.length - 28))
      const address = `0x${bytesToHex(described.take(20))}`
      tokens[slot] = {
        ticker,
        address,
        decimals: described.number(4),
        chainId: described.number(4),
      }
      slot = (slot + 1) % TOKEN_SLOTS
      return Uint8Array.of((slot + TOKEN_SLOTS - 1) % TOKEN_SLOTS)
    },
    findToken: (chainId: number, address: string) =>
      tokens.find(one => one?.chainId === chainId && one.address === address),

    addName(payload: Uint8Array): void {
      const name = open<NameInfo>(payload, CertificateUsage.trustedName)
      checkChallenge(name)
      names.push(name)
    },
    findName: (chainId: number, address: string) =>
      contacts.get(`${chainId} ${address}`) ??
      names.find(one => one.chainId === chainId && one.address === address)?.name,
    addContact: (chainId: number, address: string, name: string): void =>
      void contacts.set(`${chainId} ${address}`, name),

    addNetwork: (payload: Uint8Array): void =>
      void networks.push(open<NetworkInfo>(payload, CertificateUsage.network)),
    findNetwork: (chainId: number): NetworkInfo =>
      networks.find(one => one.chainId === chainId) ?? {
        chainId,
        name: `Network ${chainId}`,
        ticker: 'coins',
      },

    addProxy(payload: Uint8Array): void {
      const proxy = open<ProxyInfo>(payload, CertificateUsage.trustedName)
      checkChallenge(proxy)
      proxies.push(proxy)
    },

    /** What a service that looks for threats says of the next signature. */
    addVerdict(payload: Uint8Array): void {
      verdict = [open<VerdictInfo>(payload, CertificateUsage.check).verdict]
    },
    takeVerdict(): string[] {
      const taken = verdict
      verdict = []
      return taken
    },

    addCall: (payload: Uint8Array): void =>
      void calls.push({
        info: open<CallInfo>(payload, CertificateUsage.calldata, CALLDATA_SIGNATURE_TAG),
        fields: [],
      }),
    /** Belongs to the last call that still lacks one: nested calls come in between. */
    addCallField(field: Uint8Array): void {
      const call = calls.findLast(({ info, fields }) => fields.length < info.fieldCount)
      if (!call) throw new StatusError(StatusCodes.SW_BAD_STATE)
      call.fields.push(field)
    },
    /** Nothing while a field is missing, or when one was changed. */
    findCall(chainId: number, contract: string, selector: string) {
      const address = implementationOf(chainId, contract)
      const found = calls.find(
        ({ info, fields }) =>
          info.chainId === chainId &&
          info.contract === address &&
          info.selector === selector &&
          info.fieldsHash === hashFields(fields),
      )
      const fields = found?.fields.map(
        field => JSON.parse(new TextDecoder().decode(field)) as CallField,
      )
      if (found && fields) return { intent: found.info.intent, fields }
      return chainId === network.chainId ? ownCalls[contract]?.[selector] : undefined
    },
    /** They hold for one transaction. */
    forgetCalls(): void {
      calls = []
    },
  }
}

/** Joins a descriptor whose length stands in front, in 2 bytes; each part says whether it is the first. */
export function takeDescriptor(received: Uint8Array): Uint8Array | undefined {
  const reader = readBytes(received)
  const length = reader.number(2)
  const payload = reader.rest()
  if (payload.length > length) throw new StatusError(StatusCodes.INCORRECT_LENGTH)
  return payload.length === length ? payload : undefined
}
