import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { createTronContextModule } from '#clear-signing/tron/tron.ts'
import { serializeDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import { readHex } from '#core/encoding/hex.ts'
import { TransportInterfaceNotAvailable } from '#core/errors/device-errors.ts'
import type { CoinSetup, SignerModule } from '#core/model/coin-module-descriptor.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import {
  readAddressAndChainCode,
  readAppAddress,
  readAppConfig,
  readSignature,
} from '#device/commands/app-replies.ts'
import { type AppApdu, createAppRequests } from '#device/commands/app-request.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { isDmkTransport } from '#device/device-access/kit-adapter.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import { provideRecipient } from '#device/signer-kit-address-book/provide-contact.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { TronTransactionTooLong } from './errors.ts'
import { findPayee, splitInFields } from './transaction/read-transaction.ts'

const CLASS = 0xe0
const GET_ADDRESS = 0x02
const SIGN = 0x04
const SIGN_HASH = 0x05
const GET_CONFIGURATION = 0x06
const SIGN_MESSAGE = 0x08
const GET_SHARED_SECRET = 0x0a

const { ask } = createAppRequests(CLASS)

function createTronSigner(session: KitSession) {
  const app = createAppClient(session, { cla: CLASS })
  const contextModule = createTronContextModule()
  return {
    getAppConfiguration: () => app.ask([{ ins: GET_CONFIGURATION }], readConfiguration),

    getAddress(path: string, { verify = false, chainCode = false } = {}) {
      const data = serializeDerivationPath(path)
      return app.ask(
        [{ ins: GET_ADDRESS, p1: Number(verify), p2: Number(chainCode), data }],
        chainCode ? readAddressAndChainCode : readAppAddress,
        verify ? 'VerifyAddress' : 'None',
      )
    },

    /** What the account and the owner of that key can both compute, and nobody else. */
    async getECDHSecret(path: string, publicKey: string) {
      const data = concatBytes(serializeDerivationPath(path), hexToBytes(publicKey))
      const request = { ins: GET_SHARED_SECRET, p2: 1, data }
      return bytesToHex(await app.ask([request], readPoint, 'SignTransaction'))
    },

    /** The device shows the hash and no more: only where the user allows that. */
    async signTransactionHash(path: string, hash: string) {
      const data = concatBytes(serializeDerivationPath(path), hexToBytes(hash))
      return bytesToHex(await app.ask([{ ins: SIGN_HASH, data }], readPoint, 'SignTransaction'))
    },

    /** `transaction` is the part that is signed, in hexadecimal. */
    async signTransaction(path: string, transaction: string) {
      const raw = hexToBytes(transaction)
      const chunks = cutTransaction(path, raw)
      const tokens = await findTokenDescriptions(contextModule, raw)
      const apdus = toApdus(chunks, tokens)
      const payee = findPayee(raw)
      const signature = await app.runTask(
        'sign transaction',
        async device => {
          if (payee) await provideRecipient(device, { address: payee, blockchainFamily: 'tron' })
          return ask(device, { apdus, read: readSignature })
        },
        'SignTransaction',
      )
      return bytesToHex(signature)
    },

    async signMessage(path: string, message: string) {
      const text = utf8ToBytes(message)
      const start = concatBytes(serializeDerivationPath(path), uint32Bytes([text.length]))
      const parts = splitInChunks(concatBytes(start, text), LARGEST_CHUNK)
      const apdus = parts.map(({ chunkedData: data, extend }) => ({
        ins: SIGN_MESSAGE,
        p1: extend ? 0x80 : 0,
        data,
      }))
      return bytesToHex(await app.ask(apdus, readSignature, 'SignPersonalMessage'))
    },
  }
}

export const tronSigner = {
  ...createSignerModule(createTronSigner),
  messageSigner: {
    prepareMessageToSign: ({ message }) => ({ message }),
    async signMessage(transport, { freshAddressPath }, { message }) {
      if (!isDmkTransport(transport)) throw new TransportInterfaceNotAvailable()
      const signer = createTronSigner(transport)
      return { signature: await signer.signMessage(freshAddressPath, message) }
    },
  },
} satisfies SignerModule & CoinSetup

/** A shared secret and a signature are equally long. */
const readPoint = (reply: ApduParser): Uint8Array =>
  required(reply.extractFieldByLength(65), 'The answer is too short')

/** What the user allows in the app. Early versions had no such flags, or others. */
function readConfiguration(reply: ApduParser) {
  const { flags, version } = readAppConfig(reply)
  const [major = 0, minor = 0, patch = 0] = version.split('.').map(Number)
  const isBefore = (first: number) => major === 0 && minor === 1 && patch < first
  const has = (flag: number) => (flags & flag) !== 0
  return {
    version,
    versionN: 10_000 * major + 100 * minor + patch,
    allowData: has(1) || isBefore(2),
    allowContract: has(2) && !isBefore(2),
    truncateAddress: has(4) && !isBefore(5),
    signByHash: has(8),
  }
}

/** The app knows two at most. Without them it shows the token's number. */
const MOST_TOKENS = 2

async function findTokenDescriptions(
  contextModule: ReturnType<typeof createTronContextModule>,
  rawTransaction: Uint8Array,
): Promise<Uint8Array[]> {
  const contexts = await contextModule.getContexts({ rawTransaction }, ['TRON_TOKEN'])
  const payloads = contexts.flatMap(
    context => (context.type === 'TRON_TOKEN' && readHex(context.payload ?? '')) || [],
  )
  return payloads.length === contexts.length && payloads.length <= MOST_TOKENS ? payloads : []
}

/** In bytes. */
export const LARGEST_CHUNK = 250

/** The app reads field by field, so none may be cut in two. */
function cutTransaction(path: string, raw: Uint8Array): Uint8Array[] {
  const chunks: Uint8Array[] = []
  let chunk = serializeDerivationPath(path)
  for (const field of splitInFields(raw)) {
    if (field.length > LARGEST_CHUNK) throw new TronTransactionTooLong('Too many bytes to encode.')
    if (chunk.length + field.length > LARGEST_CHUNK) {
      chunks.push(chunk)
      chunk = new Uint8Array()
    }
    chunk = concatBytes(chunk, field)
  }
  return [...chunks, chunk]
}

const parts = { only: 0x10, first: 0x00, later: 0x80, last: 0x90, token: 0xa0, lastToken: 0xa8 }

function toApdus(chunks: Uint8Array[], tokens: Uint8Array[]): AppApdu[] {
  const codes = chunks.map((_, index) => (index === 0 ? parts.first : parts.later))
  if (tokens.length === 0) codes[codes.length - 1] = chunks.length === 1 ? parts.only : parts.last
  const tokenCodes = tokens.map((_, index) =>
    index === tokens.length - 1 ? parts.lastToken + index : parts.token + index,
  )
  const p1 = [...codes, ...tokenCodes]
  return [...chunks, ...tokens].map((data, index) => ({ ins: SIGN, p1: p1[index], data }))
}
