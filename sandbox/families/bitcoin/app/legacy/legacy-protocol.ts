import {
  DeviceClass,
  LegacyBlock,
  LegacyInstruction,
} from '#coins/bitcoin/device-app/device-codes.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { type AppRun, StatusError } from '../../../../device/device-app.ts'
import type { BitcoinApp } from '../bitcoin-app.ts'
import { createBlockFeed } from './block-reader.ts'
import { createMessageSigner } from './message.ts'
import { otherSources } from './other-sources.ts'
import { createPaymentSigner } from './payment.ts'
import { getPublicKey } from './public-key.ts'
import { createTrustedInputs } from './trusted-input.ts'

export function runLegacyProtocol(app: BitcoinApp): AppRun {
  const trustedInputs = createTrustedInputs(otherSources[app.currency.id])
  const feedTransaction = createBlockFeed(trustedInputs.read)
  const payment = createPaymentSigner(app, trustedInputs.open)

  const answers: Partial<Record<number, AppRun>> = {
    [LegacyInstruction.GET_PUBLIC_KEY]: apdu => getPublicKey(app, apdu),
    [LegacyInstruction.GET_TRUSTED_INPUT]: ({ p1, data }) =>
      feedTransaction(data, p1 === LegacyBlock.FIRST),
    [LegacyInstruction.START_UNTRUSTED_HASH]: payment.takeInputs,
    [LegacyInstruction.HASH_OUTPUTS]: payment.takeOutputs,
    [LegacyInstruction.SIGN_UNTRUSTED_HASH]: payment.sign,
    [LegacyInstruction.SIGN_MESSAGE]: createMessageSigner(app),
  }
  return apdu => {
    if (apdu.cla !== DeviceClass.LEGACY) throw new StatusError(StatusCodes.CLA_NOT_SUPPORTED)
    const answer = answers[apdu.ins]
    if (!answer) throw new StatusError(StatusCodes.INS_NOT_SUPPORTED)
    return answer(apdu)
  }
}
