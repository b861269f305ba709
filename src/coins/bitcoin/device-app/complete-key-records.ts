import { equalBytes } from '@noble/curves/utils.js'
import { classifyScript } from '../bytes/classify-script.ts'
import type { PsbtMap } from '../bytes/psbt-maps.ts'
import type { PsbtVersion2 } from '../bytes/psbt-version2.ts'
import type { PolicyTransportClient } from '../policy/policy-transport-client.ts'
import type { KnownAddressDerivations } from './bitcoin-device-app.ts'
import { decodeExtendedKey } from './extended-key.ts'
import {
  addOwnKey,
  findOwnKey,
  isInAccount,
  listKeyRecords,
  type OwnKey,
  type PsbtSide,
} from './key-records.ts'
import type { SigningAccount } from './signing-account.ts'
import { readSpentOutput } from './spent-output.ts'

/**
 * Others often do not know which seed the account's keys come from, or where they lie. The device
 * signs and hides as change only what the PSBT says this of.
 */
export async function completeKeyRecords(
  device: PolicyTransportClient,
  psbt: PsbtVersion2,
  account: SigningAccount,
  known: KnownAddressDerivations,
): Promise<void> {
  const { inputs, outputs } = psbt.maps
  const places = [
    ...inputs.map((map, index) => ({
      ...{ map, side: 'inputs' as const },
      script: readSpentOutput(psbt, index)?.scriptPubKey,
    })),
    ...outputs.map((map, index) => ({
      ...{ map, side: 'outputs' as const },
      script: psbt.getOutputScript(index),
    })),
  ]
  for (const { map, side, script } of places) {
    if (findOwnKey(map, side, account)) continue
    const key = findKnownKey(script, known) ?? (await findRenamedKey(device, map, side, account))
    if (key) addOwnKey(map, side, account, key)
  }
}

function findKnownKey(
  script: Uint8Array | undefined,
  known: KnownAddressDerivations,
): OwnKey | undefined {
  const key = known.get((script && classifyScript(script)?.hashHex) ?? '')
  return key && { publicKey: key.pubkey, path: key.path }
}

/** A record with the path of an account's key, but under the name of another seed or of none. */
async function findRenamedKey(
  device: PolicyTransportClient,
  map: PsbtMap,
  side: PsbtSide,
  account: SigningAccount,
): Promise<OwnKey | undefined> {
  for (const { publicKey: claimed, path, hashes } of listKeyRecords(map, side, account)) {
    if (!isInAccount(path, account)) continue
    const { publicKey } = decodeExtendedKey(await device.getExtendedPubkey(false, path))
    const recorded = account.type.isTaproot ? publicKey.slice(1) : publicKey
    if (equalBytes(recorded, claimed)) return { publicKey, path, hashes }
  }
  return undefined
}
