import { ApduBuilder } from '../apdu/apdu-builder.ts'
import type { ApduParser } from '../apdu/apdu-parser.ts'
import type { Command } from './command.ts'
import { InvalidDeviceResponseError } from './command-errors.ts'
import { defineCommand, required } from './define-command.ts'
import { systemInstructions } from './os-instructions.ts'

export type AppAndVersion = { name: string; version: string; flags: Uint8Array }

/** What runs on the device: an app, or the system itself under its own name and version. */
export const getAppAndVersionCommand: Command<AppAndVersion> = defineCommand({
  name: 'getAppAndVersion',
  apdu: new ApduBuilder(systemInstructions.getAppAndVersion).build(),
  read: readAppAndVersion,
})

export function readAppAndVersion(reply: ApduParser): AppAndVersion {
  if (required(reply.extract8BitUInt()) !== 1) {
    throw new InvalidDeviceResponseError('getAppAndVersion: format not supported')
  }
  return {
    name: readText(reply),
    version: readText(reply),
    flags: reply.extractFieldLVEncoded() ?? new Uint8Array(),
  }
}

/** Keeps zero bytes: one of the dashboard's names ends with one. */
function readText(reply: ApduParser): string {
  return String.fromCharCode(...required(reply.extractFieldLVEncoded()))
}

export const DASHBOARD_NAME = 'OSMAR'

export function isDashboardName(name: string): boolean {
  return name === DASHBOARD_NAME || name === `${DASHBOARD_NAME.slice(1)}\0`
}
