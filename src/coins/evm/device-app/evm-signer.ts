import { getAddress, type Hex, hexToBytes, serializeSignature } from 'viem'
import type { TypedMessage } from '#clear-signing/core/typed-message.ts'
import { getCurrencyConfiguration } from '#core/config/currency-config.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { withHexPrefix } from '#core/encoding/hex.ts'
import { actionOutput } from '#device/device-actions/action-output.ts'
import { type KitSession, usualRefusals } from '#device/device-actions/app-signer.ts'
import type { EvmCurrencyConfig } from '../config.ts'
import type { DeviceSignature } from './commands/ethereum-request.ts'
import { createSignerEth, type TransactionOptions } from './kit/signer-eth.ts'
import { refusalsOfUnseen } from './transaction/undescribed.ts'

/**
 * What bridges and screens ask of a device app that speaks as the Ethereum app does. A family with a
 * client of its own gives another one to `createEvmSetup`.
 */
export type EvmSigner = {
  /** With `verify` the device shows the address and waits for the user. */
  getAddress(
    path: string,
    options?: { verify?: boolean },
  ): Promise<{ address: string; publicKey: string }>
  /** Hexadecimal, as the 65 bytes of the signature that comes back. */
  signTransaction(
    path: string,
    transaction: string,
    options?: Pick<TransactionOptions, 'domain'>,
  ): Promise<string>
  signPersonalMessage(path: string, message: string): Promise<DeviceSignature>
  /** Signs the hashes where the app takes no fields. */
  signTypedData(path: string, message: TypedMessage): Promise<DeviceSignature>
}

export function createEvmSigner(session: KitSession, currency?: CryptoCurrency): EvmSigner {
  const signer = createSignerEth(session)
  const isOpen = { skipOpenApp: true }
  const outputOf = <Output>(running: Parameters<typeof actionOutput<Output>>[0]) =>
    actionOutput(running, { ...usualRefusals, ...refusalsOfUnseen })
  return {
    async getAddress(path, { verify: checkOnDevice } = {}) {
      const chainId = currency && getCurrencyConfiguration<EvmCurrencyConfig>(currency.id).chainId
      const { publicKey, address } = await outputOf(
        signer.getAddress(path, { ...isOpen, checkOnDevice, chainId }),
      )
      return { publicKey, address: getAddress(address) }
    },
    async signTransaction(path, transaction, { domain } = {}) {
      const bytes = hexToBytes(withHexPrefix(transaction))
      const signing = signer.signTransaction(path, bytes, { ...isOpen, domain })
      return toSignatureText(await outputOf(signing))
    },
    signPersonalMessage: (path, message) => outputOf(signer.signMessage(path, message, isOpen)),
    signTypedData: (path, message) => outputOf(signer.signTypedData(path, message, isOpen)),
  }
}

/** Apps say which of the two points it was as 0 and 1, or as 27 and 28. */
export function toSignatureText({ r, s, v }: DeviceSignature): Hex {
  return serializeSignature({ r, s, yParity: v % 27 })
}
