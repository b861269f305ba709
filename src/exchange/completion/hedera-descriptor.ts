import { metadataServiceClient } from '#core/crypto-assets/metadata-service.ts'
import { calServiceClient } from '#core/crypto-assets/signed-descriptors.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { readHex } from '#core/encoding/hex.ts'
import { LatestFirmwareVersionRequired } from '#core/errors/device-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account } from '#core/model/account.ts'
import { loadPkiCertificate } from '#device/device-access/os-requests.ts'
import { getSigningEnvironments } from '../swap-service/providers.ts'
import type { ExchangeApp } from './exchange-app.ts'

type Request = { exchange: ExchangeApp; hederaAccount: Account; deviceModelId: DeviceModelId }

/** A Hedera account is a number: the device learns from a signed record which key stands behind it. */
export async function provideHederaTrustedDescriptor(request: Request): Promise<void> {
  const { exchange, hederaAccount } = request
  const env = getSigningEnvironments().talisoSignatureEnv
  await loadCertificate(request, env)
  const challenge = (await exchange.getChallenge()).toString(16)
  const { signedDescriptor } = await metadataServiceClient.hedera.getPublicKey(
    hederaAccount.freshAddress,
    challenge,
    env,
  )
  await exchange.setTrustedDescriptor(readHex(signedDescriptor) ?? new Uint8Array())
}

async function loadCertificate({ exchange, deviceModelId }: Request, env: 'prod' | 'test') {
  const { descriptor, signature } = await calServiceClient.getCertificate(
    deviceModelId,
    'trusted_name',
    'latest',
    { env, signatureKind: env },
  )
  try {
    await loadPkiCertificate(exchange.transport, 'TRUSTED_NAME', descriptor, signature)
  } catch (error) {
    const isTooOld = isErrorNamed(error, 'TransportStatusError') && /0x6a81/.test(error.message)
    if (isTooOld) throw new LatestFirmwareVersionRequired(undefined, {}, { cause: error })
    appLogger.warn('the device may already have the certificate', { error })
  }
}
