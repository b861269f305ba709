import { ApduBuilder } from '../apdu/apdu-builder.ts'
import type { ApduParser } from '../apdu/apdu-parser.ts'
import type { Command } from './command.ts'
import { defineCommand, required } from './define-command.ts'
import { dashboardInstructions } from './os-instructions.ts'
import { readSecureElementFlags, type SecureElementFlags } from './secure-element-flags.ts'

export type OsVersion = {
  /** Only the bootloader runs: the device waits for its firmware. */
  isBootloader: boolean
  /** The small system that installs a firmware runs. */
  isOsu: boolean
  /** That of the chip that answers: one of the two below. */
  targetId: number
  seTargetId?: number
  mcuTargetId?: number
  seVersion: string
  seFlags: Uint8Array
  secureElementFlags: SecureElementFlags
  mcuSephVersion: string
  mcuBootloaderVersion: string
  hwVersion: number
  langId: number
  recoverState: number
}

export const getOsVersionCommand: Command<OsVersion> = defineCommand({
  name: 'getOsVersion',
  apdu: new ApduBuilder(dashboardInstructions.getOsVersion).build(),
  read: readOsVersion,
})

const SECURE_ELEMENT = 0x3

/** The fields after the flags came one firmware after the other, so older ones end early. */
export function readOsVersion(reply: ApduParser): OsVersion {
  const targetId = required(reply.extract32BitUInt(), 'Target id is missing')
  const isBootloader = targetId >>> 28 !== SECURE_ELEMENT
  const seVersion = reply.encodeToString(required(reply.extractFieldLVEncoded()))
  const seFlags = required(reply.extractFieldLVEncoded(), 'Flags are missing')
  const nextText = () => reply.encodeToString(reply.extractFieldLVEncoded())
  const nextNumber = () => reply.extractFieldLVEncoded()?.[0] ?? 0
  return {
    isBootloader,
    isOsu: seVersion.includes('-osu'),
    targetId,
    ...(isBootloader ? { mcuTargetId: targetId } : { seTargetId: targetId }),
    seVersion,
    seFlags,
    secureElementFlags: readSecureElementFlags(seFlags),
    mcuSephVersion: nextText(),
    mcuBootloaderVersion: nextText(),
    hwVersion: nextNumber(),
    langId: nextNumber(),
    recoverState: nextNumber(),
  }
}
