import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { type AppApdu, sendAppRequest } from '#device/commands/app-request.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { type Certificate, loadCertificateCommand } from '#device/commands/load-certificate.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import { encodeOrderAction, type OrderAction } from './encode-order.ts'

/** The app that signs for the perpetual exchange. */
export const PERPS_APP = 'Hyperliquid'
const CLA = 0xe0

export type PerpsSigningRequest = {
  derivationPath: string
  /** Of the key that signed the metadata. */
  certificate: Certificate
  /** What the device must know to show the actions. */
  signedMetadata: Uint8Array
  actions: OrderAction[]
}
/** Hexadecimal, without a prefix. */
export type PerpsSignature = { v: number; r: string; s: string }

/** One signature for each action, from an app that is open already. */
export async function signPerpsActions(
  session: KitSession,
  { derivationPath, certificate, signedMetadata, actions }: PerpsSigningRequest,
): Promise<PerpsSignature[]> {
  // What cannot be encoded fails before the device is asked for anything.
  const apdus = [describeMetadata(signedMetadata), ...actions.flatMap(describeAction)]
  const sign: AppApdu = { ins: 0x04, data: serializeDerivationPath(derivationPath) }
  const app = createAppClient(session, { cla: CLA })
  return app.runTask(
    'signPerpsActions',
    async device => {
      const loaded = await device.sendCommand(loadCertificateCommand(certificate))
      if ('error' in loaded) return loaded
      for (const apdu of apdus) {
        const result = await sendAppRequest(device, CLA, [apdu], readNothing)
        if ('error' in result) return result
      }
      const signatures: PerpsSignature[] = []
      for (;;) {
        const result = await sendAppRequest(device, CLA, [sign], readSignature)
        if ('error' in result) return result
        const { signaturesLeft, ...signature } = result.data
        signatures.push(signature)
        if (signaturesLeft === 0) return { data: signatures }
        if (signatures.length >= actions.length)
          throw new InvalidDeviceResponseError('The device has more signatures than actions')
      }
    },
    'SignTransaction',
  )
}

function describeMetadata(metadata: Uint8Array): AppApdu {
  return { ins: 0x02, p1: 1, data: concatBytes(Uint8Array.of(0, metadata.length), metadata) }
}

function describeAction(action: OrderAction): AppApdu[] {
  return splitInChunks(encodeOrderAction(action)).map(({ chunkedData: data, extend }) => ({
    ins: 0x03,
    p1: Number(!extend),
    data,
  }))
}

const UNEXPECTED = 'Unexpected data in response'

function readNothing(reply: ApduParser): void {
  if (reply.extractRest().length > 0) throw new InvalidDeviceResponseError(UNEXPECTED)
}

function readSignature(reply: ApduParser): PerpsSignature & { signaturesLeft: number } {
  const data = reply.extractRest()
  if (data.length !== 66) throw new InvalidDeviceResponseError(UNEXPECTED)
  const [signaturesLeft = 0, v = 0] = data
  return {
    signaturesLeft,
    v,
    r: bytesToHex(data.slice(2, 34)),
    s: bytesToHex(data.slice(34)),
  }
}
