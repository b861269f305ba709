import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { firstValueFrom } from 'rxjs'
import { listUnseenRefusals } from '#clear-signing/core/undescribed.ts'
import {
  LatestFirmwareVersionRequired,
  TransportInterfaceNotAvailable,
  UpdateYourApp,
} from '#core/errors/device-errors.ts'
import type { CoinSetup, SignerModule } from '#core/model/coin-module-descriptor.ts'
import { isDmkTransport } from '#device/device-access/kit-adapter.ts'
import { actionOutput } from '#device/device-actions/action-output.ts'
import { type KitSession, usualRefusals } from '#device/device-actions/app-signer.ts'
import { isVersionAtLeast } from '#device/kit/app-version-check.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { BLIND_SIGNING_OFF } from './device-app/commands/app-codes.ts'
import { UNKNOWN_OWNER } from './device-app/context/provide-basic.ts'
import { readTokenPayment } from './device-app/context/token-payment.ts'
import { readMessage } from './device-app/formats/read-message.ts'
import { detectMessage } from './device-app/formats/signing-input.ts'
import type { TransactionOptions } from './device-app/signer/sign-transaction.ts'
import { createSignerSolana } from './device-app/signer/signer-solana.ts'
import { SolanaTokenOwnerUnknown } from './errors.ts'

/** Older ones cannot be told who gets a token. */
const FIRST_VERSION_FOR_TOKENS = '1.9.2'

const signingRefusals = {
  // The firmware cannot check who signed a description.
  '6d00': LatestFirmwareVersionRequired,
  ...listUnseenRefusals(BLIND_SIGNING_OFF),
  [UNKNOWN_OWNER]: SolanaTokenOwnerUnknown,
}

export function createSolanaSigner(session: KitSession) {
  const signer = createSignerSolana(session)
  const isOpen = { skipOpenApp: true }
  const outputOf = <Output>(running: Parameters<typeof actionOutput<Output>>[0], more = {}) =>
    actionOutput(running, { ...usualRefusals, ...more })

  const checkAppVersion = async () => {
    const { deviceModelId } = await firstValueFrom(session.dmk.getDeviceSessionState(session))
    // It is told nothing.
    if (deviceModelId === 'pelloA') return
    const { version } = await outputOf(signer.getAppConfiguration(isOpen))
    if (isVersionAtLeast(version, FIRST_VERSION_FOR_TOKENS)) return
    throw new UpdateYourApp(undefined, { managerAppName: 'Solana' })
  }

  return {
    async getAddress(path: string, { verify: checkOnDevice = false } = {}) {
      const address = await outputOf(signer.getAddress(path, { ...isOpen, checkOnDevice }))
      return { address, publicKey: address }
    },

    /** The transaction in base64, the signature in hexadecimal. */
    async signTransaction(path: string, transaction: string, options: TransactionOptions = {}) {
      const bytes = base64.decode(transaction)
      const message = readMessage(detectMessage(bytes).messageBytes)
      if (message && readTokenPayment(message)) await checkAppVersion()
      const { tokenInternalId, templateId, userInputType } = options
      const hints = { tokenInternalId, templateId, userInputType }
      const running = signer.signTransaction(path, bytes, { ...isOpen, ...hints })
      return bytesToHex(await outputOf(running, signingRefusals))
    },

    async signMessage(path: string, message: string) {
      const running = signer.signMessage(path, utf8ToBytes(message), isOpen)
      return bytesToHex((await outputOf(running)).signature)
    },
  }
}

/** `loadSigner` and `loadSetup` of the family. */
export const solanaSigner: SignerModule & CoinSetup = {
  ...createSignerModule(createSolanaSigner),
  messageSigner: {
    prepareMessageToSign: ({ message }) => ({ message }),
    async signMessage(transport, { freshAddressPath }, { message }) {
      if (!isDmkTransport(transport)) throw new TransportInterfaceNotAvailable()
      const signer = createSolanaSigner(transport)
      return { signature: await signer.signMessage(freshAddressPath, message) }
    },
  },
}
