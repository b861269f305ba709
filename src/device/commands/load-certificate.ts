import { ApduBuilder } from '../apdu/apdu-builder.ts'
import type { Command } from './command.ts'
import { defineCommand } from './define-command.ts'
import { systemInstructions } from './os-instructions.ts'
import { appStatusErrors } from './status-errors.ts'

/** The certificate of the key that signed what the device gets next. */
export type Certificate = { keyUsageNumber: number; payload: Uint8Array }

const certificateErrors = appStatusErrors('LoadCertificateCommandError', {
  '6700': 'The certificate has a wrong length',
  '6a80': 'The certificate is not valid',
  '6d00': 'The firmware does not know certificates',
})

export function loadCertificateCommand(certificate: Certificate): Command<void> {
  return defineCommand({
    name: 'loadCertificate',
    args: certificate,
    apdu: new ApduBuilder({ ...systemInstructions.loadCertificate, p1: certificate.keyUsageNumber })
      .addBufferToData(certificate.payload)
      .build(),
    errors: certificateErrors,
    read: () => undefined,
  })
}
