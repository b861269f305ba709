import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { deserializeTransaction } from '@stacks/transactions'
import { TransportInterfaceNotAvailable } from '#core/errors/device-errors.ts'
import type { CoinSetup, SignerModule } from '#core/model/coin-module-descriptor.ts'
import { isDmkTransport } from '#device/device-access/kit-adapter.ts'
import { createPlainSigner } from '#device/signers/plain-signer.ts'
import { toStacksAddress } from './address.ts'
import { StacksMessageIsTransaction } from './errors.ts'

/** Nobody has tried it with a real device app: what it answers is checked against its key. */
const { createSigner, ...plainSigner } = createPlainSigner({ addressOf: toStacksAddress })

export const stacksSigner: SignerModule & CoinSetup = {
  ...plainSigner,
  messageSigner: {
    async signMessage(transport, { freshAddressPath }, { message }) {
      if (!message) throw new Error('Message cannot be empty')
      if (typeof message !== 'string') throw new Error('Message must be string')
      const bytes = stacksMessageToBytes(message)
      // The device signs both by the same command.
      if (isTransaction(bytes)) throw new StacksMessageIsTransaction()
      if (!isDmkTransport(transport)) throw new TransportInterfaceNotAvailable()
      const signer = createSigner(transport)
      const signature = await signer.signTransaction(freshAddressPath, bytesToHex(bytes))
      const [v = '', r = '', s = ''] = /^(..)(.{64})(.{64})$/.exec(signature)?.slice(1) ?? []
      return { rsv: { r, s, v: Number.parseInt(v, 16) }, signature: `0x${signature}` }
    },
  },
}

/** Apps send bytes as text, in hexadecimal or base64. All else is what people read. */
export function stacksMessageToBytes(message: string): Uint8Array {
  const hex = message.replace(/^0x/, '')
  if (/^([0-9a-f]{2})+$/i.test(hex)) return hexToBytes(hex)
  try {
    return base64.decode(message)
  } catch {
    return utf8ToBytes(message)
  }
}

function isTransaction(bytes: Uint8Array): boolean {
  try {
    deserializeTransaction(bytes)
    return true
  } catch {
    return false
  }
}
