import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { readHex } from '#core/encoding/hex.ts'
import type { Certificate } from '#device/commands/load-certificate.ts'
import { createLogger } from '#device/kit/logger.ts'
import type { CertificateLoader, LoaderTools, SigningKey } from '../core/context-loader.ts'
import {
  appendSignatureToPayload,
  SIGNATURE_TAG,
  signedDescriptorSchema,
} from '../core/signed-payload.ts'
import { failure, failWith, readAnswer } from '../core/signing-services.ts'
import { mapKeyUsageForFirmware } from './signing-keys.ts'

type Services = Pick<LoaderTools, 'config' | 'ask'>
type CertificateRequest = SigningKey & { targetDevice: string }

const source = 'HttpPkiCertificateDataSource'

export async function fetchCertificate(
  { config: { cal }, ask }: Services,
  { targetDevice, keyId, keyUsage }: CertificateRequest,
): Promise<Certificate> {
  const refuse = `${source}: failed to fetch PKI for given descriptor`
  const answer = await ask({
    url: cal.url,
    path: ['certificates'],
    params: {
      output: 'descriptor',
      target_device: targetDevice,
      latest: true,
      public_key_id: keyId,
      public_key_usage: keyUsage,
    },
  }).catch(failWith(refuse))
  const schema = z.tuple([z.object({ descriptor: signedDescriptorSchema(cal.mode) })], z.unknown())
  const [{ descriptor }] = readAnswer(answer, schema, { invalid: refuse })
  const { data, signature } = descriptor
  const payload = readHex(appendSignatureToPayload(data, signature, SIGNATURE_TAG))
  if (!payload) throw failure(`${source}: Cannot generate payload from fetched PKI Certificate`)
  return { keyUsageNumber: mapKeyUsageForFirmware(keyUsage), payload }
}

/** One signature needs the same few certificates again and again. */
export function createCertificateLoader(services: Services): CertificateLoader {
  const logger = createLogger(['ContextModule', source])
  const load = createAsyncCache((request: CertificateRequest) =>
    fetchCertificate(services, request),
  )
  return request =>
    load(request).catch(error => {
      logger.warn('no certificate', { data: { ...request, error } })
      return undefined
    })
}
