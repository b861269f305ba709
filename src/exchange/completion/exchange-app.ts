import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { isRefusal } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import type { SwapProviderConfig } from '../swap-service/providers.ts'
import type { ExchangeType } from '../types/exchange-type.ts'
import type { CurrencyExchangeConfig } from './currency-exchange-config.ts'
import {
  EXCHANGE_CLASS,
  exchangeInstructions,
  LATER_PART,
  MORE_FOLLOWS,
} from './exchange-app-codes.ts'

export type ExchangeApp = ReturnType<typeof createExchangeApp>

/** The app on the device that checks what a provider offers, and what is paid for it. */
export function createExchangeApp(transport: DeviceTransport, exchangeType: ExchangeType) {
  const ask = async (
    instruction: keyof typeof exchangeInstructions,
    data: Uint8Array = new Uint8Array(),
  ): Promise<Uint8Array> => {
    const chunks = data.length > 0 ? splitInChunks(data) : [{ chunkedData: data }]
    let reply: Uint8Array = new Uint8Array()
    for (const chunk of chunks) {
      const { chunkedData, more = false, extend = false } = { more: false, extend: false, ...chunk }
      const p2 = (extend ? LATER_PART : 0) | (more ? MORE_FOLLOWS : 0)
      const ins = exchangeInstructions[instruction]
      reply = await transport.send(EXCHANGE_CLASS, ins, exchangeType, p2, chunkedData)
    }
    return reply.slice(0, -2)
  }

  const describeSide = ({ config, signature }: CurrencyExchangeConfig, address: Uint8Array) =>
    joinFields(config, signature, address)

  return {
    transport,
    start: () => ask('start'),
    setProvider: ({ name, publicKey }: Pick<SwapProviderConfig, 'name' | 'publicKey'>) =>
      ask(
        'setProvider',
        joinFields(utf8ToBytes(name), utf8ToBytes(publicKey.curve), publicKey.data),
      ),
    checkProvider: (signature: Uint8Array) => ask('checkProvider', signature),
    takeOffer: (offer: Uint8Array, fees: bigint) =>
      ask('takeOffer', joinFields(offer, toNumberBytes(fees))),
    checkSignature: (signature: Uint8Array) => ask('checkSignature', signature),
    checkReceiver: (currency: CurrencyExchangeConfig, address: Uint8Array) =>
      ask('checkReceiver', describeSide(currency, address)),
    /** Resolves once the user has approved the exchange. */
    async approve(
      currency: CurrencyExchangeConfig,
      address: Uint8Array = new Uint8Array(),
    ): Promise<void> {
      try {
        await ask('approve', describeSide(currency, address))
      } catch (error) {
        if (isRefusal(error)) throw new UserRefusedOnDevice(undefined, {}, { cause: error })
        throw error
      }
    },
    startSigning: () => ask('startSigning'),
    getChallenge: async (): Promise<number> =>
      (await ask('getChallenge')).reduce((number, byte) => number * 256 + byte, 0),
    setTrustedDescriptor: (descriptor: Uint8Array) => ask('setTrustedDescriptor', descriptor),
  }
}

function joinFields(...fields: Uint8Array[]): Uint8Array {
  return concatBytes(
    ...fields.flatMap(field => [Uint8Array.of(field.length >> 8, field.length & 0xff), field]),
  )
}

/** The highest byte first, and none for zero. */
function toNumberBytes(number: bigint): Uint8Array {
  const bytes: number[] = []
  for (let rest = number; rest > 0n; rest >>= 8n) bytes.unshift(Number(rest & 0xffn))
  return Uint8Array.from(bytes)
}
