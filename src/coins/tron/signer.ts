import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { createTronContextModule } from '#clear-signing/tron/tron.ts'
import { serializeDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import { TransportInterfaceNotAvailable } from '#core/errors/device-errors.ts'
import type { CoinSetup, SignerModule } from '#core/model/coin-module-descriptor.ts'
import { readAppAddress, readSignature } from '#device/commands/app-replies.ts'
import { type AppApdu, createAppRequests } from '#device/commands/app-request.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import { isDmkTransport } from '#device/older-transport/kit-adapter.ts'
import { provideRecipient } from '#device/signer-kit-address-book/provide-contact.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { findPayee, splitInFields } from './transaction/read-transaction.ts'

const CLASS = 0xe0
const GET_ADDRESS = 0x02
const SIGN = 0x04
const SIGN_MESSAGE = 0x08

const { ask } = createAppRequests(CLASS)

function createTronSigner(session: KitSession) {
  const app = createAppClient(session, { cla: CLASS })
  const contextModule = createTronContextModule()
  return {
    getAddress: (path: string, { verify = false } = {}) =>
      app.ask(
        [{ ins: GET_ADDRESS, p1: Number(verify), data: serializeDerivationPath(path) }],
        readAppAddress,
        verify ? 'VerifyAddress' : 'None',
      ),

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

export const tronSigner: SignerModule & CoinSetup = {
  ...createSignerModule(createTronSigner),
  messageSigner: {
    prepareMessageToSign: ({ message }) => ({ message }),
    async signMessage(transport, { freshAddressPath }, { message }) {
      if (!isDmkTransport(transport)) throw new TransportInterfaceNotAvailable()
      const signer = createTronSigner(transport)
      return { signature: await signer.signMessage(freshAddressPath, message) }
    },
  },
}

/** The app knows two at most. Without them it shows the token's number. */
const MOST_TOKENS = 2

async function findTokenDescriptions(
  contextModule: ReturnType<typeof createTronContextModule>,
  rawTransaction: Uint8Array,
): Promise<Uint8Array[]> {
  const contexts = await contextModule.getContexts({ rawTransaction }, ['TRON_TOKEN'])
  const payloads = contexts.flatMap(context =>
    context.type === 'TRON_TOKEN' && context.payload ? [hexToBytes(context.payload)] : [],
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
    if (field.length > LARGEST_CHUNK) throw new Error('Too many bytes to encode.')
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
