import { bytesToHex } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { type AppContext, StatusError } from '../../device/device-app.ts'
import {
  type InstructionInfo,
  isSignedInAnyForm,
  type LookupInfo,
  type NameInfo,
  type OwnerInfo,
  type TokenInfo,
} from './descriptors.ts'

/** Which certificate the device must have got before it believes a descriptor. */
const usages = { trustedName: 4, token: 8, calldata: 11 } as const

export type Knowledge = ReturnType<typeof createKnowledge>

/** All that the app was told for the next transaction, and that it may show. */
export function createKnowledge({ certificates }: Pick<AppContext, 'certificates'>) {
  let challenge = ''
  let tokens: TokenInfo[] = []
  let owners: OwnerInfo[] = []
  let names: NameInfo[] = []
  let lookups: LookupInfo[] = []
  let instructions: InstructionInfo[] = []

  const open = <Info>(payload: Uint8Array, usage: number, tag = 0x15): Info => {
    if (!certificates.has(usage)) throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
    const { data, signature } = splitSigned(payload, tag)
    if (!isSignedInAnyForm(data, signature)) throw new StatusError(StatusCodes.INCORRECT_DATA)
    return JSON.parse(new TextDecoder().decode(data))
  }
  /** For the last challenge only, and this one once. */
  const openFact = <Info extends { challenge: string }>(payload: Uint8Array): Info => {
    const info = open<Info>(payload, usages.trustedName)
    const isFresh = challenge !== '' && info.challenge === challenge
    challenge = ''
    if (!isFresh) throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
    return info
  }

  return {
    takeChallenge(): Uint8Array {
      const bytes = crypto.getRandomValues(new Uint8Array(4))
      challenge = bytesToHex(bytes)
      return bytes
    },
    addToken: (payload: Uint8Array) => void tokens.push(open(payload, usages.token, 0x08)),
    addLookup: (payload: Uint8Array) => void lookups.push(openFact(payload)),
    addInstruction: (payload: Uint8Array) => void instructions.push(open(payload, usages.calldata)),
    addOwner: (payload: Uint8Array) => void owners.push(openFact(payload)),
    /** Says whom an address belongs to, be it one for tokens or a person's own. */
    addName(payload: Uint8Array): void {
      const info = openFact<NameInfo | OwnerInfo>(payload)
      if ('owner' in info) owners.push(info)
      else names.push(info)
    },

    findToken: (mint: string | undefined) => tokens.find(one => one.mint === mint),
    findOwner: (account: string | undefined) =>
      owners.find(({ tokenAccount }) => tokenAccount === account)?.owner,
    findName: (address: string | undefined) => names.find(one => one.address === address)?.name,
    findLookup: (table: string, entry: number) =>
      lookups.find(one => one.table === table && one.entry === entry)?.address,
    findInstruction: (programId: string, data: Uint8Array) =>
      instructions.find(
        one => one.programId === programId && bytesToHex(data).startsWith(one.discriminator),
      ),

    forget(): void {
      tokens = []
      owners = []
      names = []
      lookups = []
      instructions = []
    },
  }
}

/** The signature stands last, after a tag and its length. */
function splitSigned(payload: Uint8Array, tag: number) {
  for (const length of [64, 70, 71, 72]) {
    const end = payload.length - length - 2
    if (end < 0 || payload[end] !== tag || payload[end + 1] !== length) continue
    return { data: payload.slice(0, end), signature: payload.slice(end + 2) }
  }
  throw new StatusError(StatusCodes.INCORRECT_DATA)
}
