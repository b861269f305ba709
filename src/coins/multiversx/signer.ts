import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { calServiceClient } from '#core/crypto-assets/signed-descriptors.ts'
import { splitDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readAppConfig } from '#device/commands/app-replies.ts'
import { type AppApdu, createAppRequests } from '#device/commands/app-request.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { readMultiversxAddress } from './address.ts'
import type { TokenOnDevice } from './transaction/token-on-device.ts'

const CLASS = 0xed
const GET_CONFIGURATION = 0x02
const GET_ADDRESS = 0x03
const SELECT_ADDRESS = 0x05
const SIGN_HASH = 0x07
const DESCRIBE_TOKEN = 0x08

/** In bytes. */
const LARGEST_CHUNK = 150

const { ask } = createAppRequests(CLASS)

export const multiversxSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: CLASS })
  return {
    getAppConfiguration: () =>
      app.ask([{ ins: GET_CONFIGURATION }], reply => {
        const contractData = reply.extract8BitUInt()
        const accountIndex = reply.extract8BitUInt()
        const { flags: addressIndex, version } = readAppConfig(reply)
        return { contractData, accountIndex, addressIndex, version }
      }),

    getAddress: (path: string, { verify = false } = {}) =>
      app.ask(
        [{ ins: GET_ADDRESS, p1: Number(verify), data: writePath(path) }],
        readAddress,
        verify ? 'VerifyAddress' : 'None',
      ),

    /** The app signs for the address that was selected last, so both go in one request. */
    async signTransaction(
      path: string,
      transaction: string,
      { token }: { token?: TokenOnDevice } = {},
    ) {
      const description = token && (await findDescription(token, transaction))
      const apdus: AppApdu[] = [
        { ins: SELECT_ADDRESS, data: writePath(path) },
        ...splitInChunks(utf8ToBytes(transaction), LARGEST_CHUNK).map(
          ({ chunkedData, extend }) => ({
            ins: SIGN_HASH,
            p1: extend ? 0x80 : 0,
            p2: 0x80,
            data: chunkedData,
          }),
        ),
      ]
      return app.runTask(
        'sign transaction',
        async device => {
          // Without it the app shows the token's identifier, and an amount without its point.
          if (description) {
            const apdu = { ins: DESCRIBE_TOKEN, data: description }
            await ask(device, { apdus: [apdu], read: () => null })
          }
          return ask(device, { apdus, read: readSignature })
        },
        'SignTransaction',
      )
    },
  }
})

/** Only the numbers of the account and of its address. */
function writePath(path: string): Uint8Array {
  const [, , account = 0, index = 0] = splitDerivationPath(path)
  return uint32Bytes([index, account])
}

function readAddress(reply: ApduParser) {
  const length = required(reply.extract8BitUInt(), 'Cannot extract address length')
  const address = reply.encodeToString(
    required(reply.extractFieldByLength(length), 'Cannot extract address'),
  )
  const key = required(readMultiversxAddress(address), 'The device gave no address')
  return { publicKey: bytesToHex(key), address }
}

const SIGNATURE_LENGTH = 64

function readSignature(reply: ApduParser): string {
  const [length, ...signature] = reply.extractRest()
  if (length !== SIGNATURE_LENGTH || signature.length !== SIGNATURE_LENGTH) {
    throw new InvalidDeviceResponseError('invalid signature received from taliso device')
  }
  return bytesToHex(Uint8Array.from(signature))
}

/** Signed, or the app would not believe where the point stands. */
async function findDescription(
  { id, ticker, identifier, decimals }: TokenOnDevice,
  transaction: string,
): Promise<Uint8Array | undefined> {
  const { chainID }: { chainID: string } = JSON.parse(transaction)
  try {
    const { descriptor } = await calServiceClient.findToken({ id })
    return concatBytes(
      writeText(ticker),
      writeText(identifier),
      Uint8Array.of(decimals),
      writeText(chainID),
      hexToBytes(descriptor.signature),
    )
  } catch {
    return undefined
  }
}

function writeText(text: string): Uint8Array {
  const bytes = utf8ToBytes(text)
  return concatBytes(Uint8Array.of(bytes.length), bytes)
}
