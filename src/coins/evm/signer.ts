import { TransportInterfaceNotAvailable } from '#core/errors/device-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import type {
  CoinSetup,
  MessageSigner,
  MessageToSign,
  SignerModule,
} from '#core/model/coin-module-descriptor.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { isDmkTransport } from '#device/device-access/kit-adapter.ts'
import type { KitSession } from '#device/device-actions/app-signer.ts'
import type { SignerFactory } from '#device/signers/signer-context.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { createEvmSigner, type EvmSigner, toSignatureText } from './device-app/evm-signer.ts'
import { readTypedMessage } from './device-app/typed-data/eip712-display.ts'
import { hashTypedMessage, keepSigned } from './device-app/typed-data/message-hashes.ts'
import { UnreadableTypedData } from './errors.ts'

type SignerOf = SignerFactory<EvmSigner, DeviceTransport & KitSession>

/** `loadSigner` and `loadSetup` of a family whose app speaks as the Ethereum app does. */
export function createEvmSetup(createSigner: SignerOf): SignerModule & CoinSetup {
  return {
    ...createSignerModule(createSigner),
    messageSigner: { prepareMessageToSign, signMessage: signMessageWith(createSigner) },
  }
}

export const evmSetup = createEvmSetup(createEvmSigner)

/** A message with a type for each of its fields comes as JSON; everything else is plain text. */
function prepareMessageToSign({ message }: { message: string }): MessageToSign {
  const typedMessage = readTypedMessage(parseJson(message))
  if (!typedMessage) return { standard: 'EIP191', message }
  try {
    hashTypedMessage(typedMessage)
  } catch (cause) {
    // On the device, it would look like a broken connection.
    throw new UnreadableTypedData(toError(cause).message, undefined, { cause })
  }
  return { standard: 'EIP712', message: keepSigned(typedMessage) }
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

function signMessageWith(createSigner: SignerOf): MessageSigner['signMessage'] {
  return async (transport, { currency, freshAddressPath }, { standard, message }) => {
    if (!isDmkTransport(transport)) throw new TransportInterfaceNotAvailable()
    const signer = createSigner(transport, currency)
    const sign = { EIP191: signer.signPersonalMessage, EIP712: signer.signTypedData }
    if (standard !== 'EIP191' && standard !== 'EIP712') {
      throw new Error('Unsupported message standard')
    }
    const { r, s, v } = await sign[standard as keyof typeof sign](freshAddressPath, message)
    return { rsv: { r: r.slice(2), s: s.slice(2), v }, signature: toSignatureText({ r, s, v }) }
  }
}
