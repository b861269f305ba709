import { z } from 'zod'
import type { SigningEnvironment } from '#core/crypto-assets/crypto-assets-service.ts'

/** Tags under which the device finds the signature at the end of a descriptor. */
export const SIGNATURE_TAG = '15'
export const CALLDATA_SIGNATURE_TAG = '81ff'

/** All in hexadecimal. */
export function appendSignatureToPayload(payload: string, signature: string, tag: string): string {
  const bytes = toWholeBytes(signature)
  const length = toWholeBytes((bytes.length / 2).toString(16))
  return payload + tag + length + bytes
}

function toWholeBytes(digits: string): string {
  return digits.length % 2 ? `0${digits}` : digits
}

/** A descriptor as the services send it, with one signature for each kind of device. */
export function signedDescriptorSchema(mode: SigningEnvironment) {
  return z
    .object({ data: z.string(), signatures: z.looseObject({ [mode]: z.string() }) })
    .transform(({ data, signatures }) => ({ data, signature: String(signatures[mode]) }))
}
