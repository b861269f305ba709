import { secp256k1 } from '@noble/curves/secp256k1.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { WalletDerivationMode } from '#coins/bitcoin/address/wallet-derivation-mode.ts'
import { LegacyAddressFormat } from '#coins/bitcoin/device-app/device-codes.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { readBytes, withLength } from '../../../../device/bytes.ts'
import { StatusError } from '../../../../device/device-app.ts'
import { secp256k1Key } from '../../../../device/test-keys.ts'
import type { BitcoinApp } from '../bitcoin-app.ts'
import { findAddress } from '../find-address.ts'
import { accountKinds, getOwnScript } from '../own-keys.ts'

const DISPLAY = 0x01

export async function getPublicKey(app: BitcoinApp, { p1, p2, data }: Apdu): Promise<Uint8Array> {
  const path = readBytes(data).path()
  const address = await getAddress(app, path, p2)
  if (p1 === DISPLAY) await app.confirm('Verify address', [address])
  const { privateKey, node } = secp256k1Key(path)
  return concatBytes(
    withLength(secp256k1.getPublicKey(privateKey, false)),
    withLength(address),
    node.chainCode ?? new Uint8Array(),
  )
}

async function getAddress({ rules }: BitcoinApp, path: number[], format: number): Promise<string> {
  const { codec } = rules
  const { cashPrefix, hasSegwit } = codec.network
  const isCash = format === LegacyAddressFormat.bitcoin_cash
  const plainFormat = isCash && cashPrefix ? LegacyAddressFormat.legacy : format
  const kind = accountKinds.find(({ legacyFormat }) => legacyFormat === plainFormat)
  if (!kind || (kind.mode !== WalletDerivationMode.LEGACY && !hasSegwit))
    throw new StatusError(StatusCodes.INCORRECT_P1_P2)
  const script = await getOwnScript(path, kind.mode, rules)
  // Without the prefix an address is written in the older form.
  const network = isCash ? codec.network : { ...codec.network, cashPrefix: undefined }
  return findAddress(script, { ...codec, network })
}
