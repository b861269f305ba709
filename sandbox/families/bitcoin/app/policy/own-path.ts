import { equalBytes } from '@noble/curves/utils.js'
import {
  decodeKeyOrigin,
  decodeTaprootKeyOrigin,
  type KeyOrigin,
} from '#coins/bitcoin/bytes/key-origin.ts'
import { PsbtInputKey, PsbtOutputKey } from '#coins/bitcoin/psbt/psbt-key-types.ts'
import { getPsbtKeyType, type PsbtMap } from '#coins/bitcoin/psbt/psbt-maps.ts'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import type { ChainRules } from '../../chain/chain-rules.ts'
import { getMasterFingerprint, getOwnScript } from '../own-keys.ts'
import type { PolicyAccount } from './account-policy.ts'

type OriginReaders = Partial<Record<number, (value: Uint8Array) => KeyOrigin>>

/** The fields in which a PSBT says where keys lie. */
export const inputOrigins: OriginReaders = {
  [PsbtInputKey.BIP32_DERIVATION]: decodeKeyOrigin,
  [PsbtInputKey.TAP_BIP32_DERIVATION]: decodeTaprootKeyOrigin,
}
export const outputOrigins: OriginReaders = {
  [PsbtOutputKey.BIP_32_DERIVATION]: decodeKeyOrigin,
  [PsbtOutputKey.TAP_BIP32_DERIVATION]: decodeTaprootKeyOrigin,
}

/** Where the key lies to which an output script belongs, if the account has it. */
export async function findOwnPath(
  map: PsbtMap | undefined,
  origins: OriginReaders,
  script: Uint8Array,
  account: PolicyAccount,
  rules: ChainRules,
): Promise<number[] | undefined> {
  for (const [key, value] of map ?? []) {
    const origin = origins[getPsbtKeyType(key)]?.(value)
    if (!origin || !isInAccount(origin, account.path)) continue
    // The PSBT only says where to look.
    const own = await getOwnScript(origin.path, account.kind.mode, rules)
    if (equalBytes(own, script)) return origin.path
  }
  return undefined
}

function isInAccount({ masterFingerprint, path }: KeyOrigin, accountPath: number[]): boolean {
  const [branch = HARDENED, index = HARDENED, ...more] = path.slice(accountPath.length)
  return (
    equalBytes(masterFingerprint, getMasterFingerprint()) &&
    accountPath.every((level, position) => path[position] === level) &&
    branch <= 1 &&
    index < HARDENED &&
    more.length === 0
  )
}
