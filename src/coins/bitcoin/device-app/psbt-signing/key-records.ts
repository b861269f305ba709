import {
  decodeKeyOrigin,
  decodeTaprootKeyOrigin,
  encodeKeyOrigin,
  encodeTaprootKeyOrigin,
} from '../../bytes/key-origin.ts'
import { PsbtInputKey, PsbtOutputKey } from '../../psbt/psbt-key-types.ts'
import { getPsbtKeyType, type PsbtMap, toPsbtKey } from '../../psbt/psbt-maps.ts'
import type { SigningAccount } from './signing-account.ts'

/** A key of an account, compressed, and where it lies. */
export type OwnKey = { publicKey: Uint8Array; path: number[] }

export type PsbtSide = 'inputs' | 'outputs'

/** Where a PSBT says which keys an input or output belongs to. */
const fields = {
  inputs: { plain: PsbtInputKey.BIP32_DERIVATION, taproot: PsbtInputKey.TAP_BIP32_DERIVATION },
  outputs: { plain: PsbtOutputKey.BIP_32_DERIVATION, taproot: PsbtOutputKey.TAP_BIP32_DERIVATION },
}

export function listRecordedPaths(map: PsbtMap, side: PsbtSide): number[][] {
  const { plain, taproot } = fields[side]
  return [...map].flatMap(([key, origin]) => {
    const keyType = getPsbtKeyType(key)
    if (keyType === plain) return [decodeKeyOrigin(origin).path]
    return keyType === taproot ? [decodeTaprootKeyOrigin(origin).path] : []
  })
}

export function dropKeyRecords(map: PsbtMap, side: PsbtSide): void {
  const types: number[] = Object.values(fields[side])
  for (const key of [...map.keys()]) if (types.includes(getPsbtKeyType(key))) map.delete(key)
}

export function recordOwnKey(
  map: PsbtMap,
  side: PsbtSide,
  { publicKey, path }: OwnKey,
  { type, masterFingerprint }: SigningAccount,
): void {
  const { plain, taproot } = fields[side]
  const origin = { masterFingerprint, path }
  if (type.isTaproot) {
    const record = encodeTaprootKeyOrigin({ ...origin, hashes: [] })
    map.set(toPsbtKey(taproot, publicKey.slice(1)), record)
  } else map.set(toPsbtKey(plain, publicKey), encodeKeyOrigin(origin))
}
