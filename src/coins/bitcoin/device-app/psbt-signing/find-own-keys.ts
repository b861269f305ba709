import { equalBytes } from '@noble/curves/utils.js'
import { HDKey } from '@scure/bip32'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import { decodeExtendedKey } from '../../address/extended-key.ts'
import { classifyScript } from '../../bytes/classify-script.ts'
import type { PsbtVersion2 } from '../../psbt/psbt-version2.ts'
import type { KnownAddressDerivations } from '../bitcoin-device-app.ts'
import { listRecordedPaths, type OwnKey, type PsbtSide, recordOwnKey } from './key-records.ts'
import type { SigningAccount } from './signing-account.ts'
import { readSpentOutput } from './spent-output.ts'

/** By the index of an input or output, the account's key that it belongs to. */
export type OwnKeys = ReadonlyMap<number, OwnKey>

/**
 * Finds what belongs to an account, and says so in the PSBT: others often do not know which seed its
 * keys come from, or where they lie, and the device only looks where the PSBT tells it to.
 */
export function findOwnKeys(
  psbt: PsbtVersion2,
  side: PsbtSide,
  account: SigningAccount,
  known: KnownAddressDerivations = new Map(),
): OwnKeys {
  const own = new Map<number, OwnKey>()
  for (const [index, map] of psbt.maps[side].entries()) {
    const script =
      side === 'inputs' ? readSpentOutput(psbt, index)?.scriptPubKey : psbt.getOutputScript(index)
    if (!script) continue
    const knownPath = known.get(classifyScript(script)?.hashHex ?? '')
    const paths = [...(knownPath ? [knownPath] : []), ...listRecordedPaths(map, side)]
    const key = paths
      .map(path => deriveKey(path, account))
      // What others say of the keys may be wrong.
      .find(key => key && equalBytes(account.type.lock(key.publicKey).script, script))
    if (!key) continue
    recordOwnKey(map, side, key, account)
    own.set(index, key)
  }
  return own
}

/** Nothing for paths outside the account, which keeps its keys two levels below its own. */
function deriveKey(path: number[], account: SigningAccount): OwnKey | undefined {
  const [branch = HARDENED, index = HARDENED, ...more] = path.slice(account.path.length)
  const isInAccount =
    account.path.every((level, position) => path[position] === level) &&
    Math.max(branch, index) < HARDENED &&
    more.length === 0
  if (!isInAccount) return undefined
  const { publicKey } = new HDKey(decodeExtendedKey(account.xpub))
    .deriveChild(branch)
    .deriveChild(index)
  return publicKey ? { publicKey, path } : undefined
}
