import { equalBytes } from '@noble/curves/utils.js'
import {
  decodeKeyOrigin,
  decodeTaprootKeyOrigin,
  encodeKeyOrigin,
  encodeTaprootKeyOrigin,
  type TaprootKeyOrigin,
} from '../bytes/key-origin.ts'
import { PsbtInputKey, PsbtOutputKey } from '../bytes/psbt-key-types.ts'
import { getPsbtField, listPsbtKeyDatas, type PsbtMap, toPsbtKey } from '../bytes/psbt-maps.ts'
import type { SigningAccount } from './signing-account.ts'

/** What a PSBT says of a key that an input or output belongs to. */
export type KeyRecord = TaprootKeyOrigin & {
  /** Of Taproot without its first byte. */
  publicKey: Uint8Array
}

export type OwnKey = {
  /** Compressed. */
  publicKey: Uint8Array
  path: number[]
  /** The leaves of a Taproot script tree in which the key stands. */
  hashes?: Uint8Array[]
}

export type PsbtSide = 'inputs' | 'outputs'

const fields = {
  inputs: { plain: PsbtInputKey.BIP32_DERIVATION, taproot: PsbtInputKey.TAP_BIP32_DERIVATION },
  outputs: { plain: PsbtOutputKey.BIP_32_DERIVATION, taproot: PsbtOutputKey.TAP_BIP32_DERIVATION },
}

/** Only those of the account's kind. */
export function listKeyRecords(
  map: PsbtMap | undefined,
  side: PsbtSide,
  { type: { isTaproot } }: SigningAccount,
): KeyRecord[] {
  const field = fields[side][isTaproot ? 'taproot' : 'plain']
  return listPsbtKeyDatas(map, field).map(publicKey => {
    const origin = getPsbtField(map, field, publicKey) ?? new Uint8Array()
    const decoded = isTaproot
      ? decodeTaprootKeyOrigin(origin)
      : { hashes: [], ...decodeKeyOrigin(origin) }
    return { publicKey, ...decoded }
  })
}

/** Says that an input or output belongs to a key of the account. */
export function addOwnKey(
  map: PsbtMap,
  side: PsbtSide,
  { type: { isTaproot }, masterFingerprint }: SigningAccount,
  { publicKey, path, hashes = [] }: OwnKey,
): void {
  const field = fields[side][isTaproot ? 'taproot' : 'plain']
  const origin = { masterFingerprint, path, hashes }
  const encoded = isTaproot ? encodeTaprootKeyOrigin(origin) : encodeKeyOrigin(origin)
  map.set(toPsbtKey(field, isTaproot ? publicKey.slice(1) : publicKey), encoded)
}

/** The account's key of an input or output. The device checks that it is the right one. */
export function findOwnKey(
  map: PsbtMap | undefined,
  side: PsbtSide,
  account: SigningAccount,
): Uint8Array | undefined {
  const own = listKeyRecords(map, side, account).find(
    ({ masterFingerprint, path }) =>
      equalBytes(masterFingerprint, account.masterFingerprint) && isInAccount(path, account),
  )
  return own?.publicKey
}

/** An account keeps its keys two levels below its own. */
export function isInAccount(path: number[], account: SigningAccount): boolean {
  return (
    path.length === account.path.length + 2 &&
    account.path.every((level, position) => path[position] === level)
  )
}
