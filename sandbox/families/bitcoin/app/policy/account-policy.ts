import { bytesToHex } from '@noble/hashes/utils.js'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { HARDENED, splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { type BitcoinApp, requireData } from '../bitcoin-app.ts'
import {
  type AccountKind,
  accountKinds,
  getExtendedKey,
  getMasterFingerprint,
} from '../own-keys.ts'
import { type Asking, askList, askPreimage, readListCommitment } from './questions.ts'

export type PolicyAccount = { kind: AccountKind; path: number[] }

const POLICY_VERSION = 2

/**
 * Reads the wallet policy that a request names (BIP 388). Only those of the device's own accounts in
 * their usual places need no registration, and this app registers none.
 */
export function* askAccount(request: ByteReader, app: BitcoinApp): Asking<PolicyAccount> {
  const id = request.readSlice(32)
  const registration = request.readSlice(32)
  requireData(registration.every(byte => byte === 0))

  const policy = new ByteReader(yield* askPreimage(id))
  requireData(policy.readUInt8() === POLICY_VERSION)
  requireData(policy.readVarSlice().length === 0) // the name
  const templateLength = policy.readVarInt()
  const template = toText(yield* askPreimage(policy.readSlice(32)))
  const [key, ...otherKeys] = yield* askList(readListCommitment(policy))
  const kind = accountKinds.find(({ policyTemplate }) => policyTemplate === template)
  requireData(kind && key && template.length === templateLength && otherKeys.length === 0)
  return { kind, path: readAccountPath(toText(key), kind, app) }
}

/** The key is written with its origin, such as `[f5acc2fd/84'/0'/0']xpub6C…`. */
function readAccountPath(key: string, { purpose }: AccountKind, app: BitcoinApp): number[] {
  const [, levels = ''] = /^\[[^/]+\/([^\]]+)\]/.exec(key) ?? []
  requireData(/^\d+'\/\d+'\/\d+'$/.test(levels))
  const path = splitDerivationPath(levels)
  const fingerprint = bytesToHex(getMasterFingerprint())
  requireData(key === `[${fingerprint}/${levels}]${getExtendedKey(path, app.rules)}`)
  requireData(path[0] === purpose + HARDENED && path[1] === app.currency.coinType + HARDENED)
  return path
}

function toText(bytes: Uint8Array): string {
  return new TextDecoder().decode(bytes)
}
