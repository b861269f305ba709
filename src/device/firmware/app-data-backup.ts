import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { readHex } from '#core/encoding/hex.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { defineError } from '#core/errors/typed-error.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ApduParser } from '../apdu/apdu-parser.ts'
import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import { required } from '../commands/define-command.ts'
import { unverifiedInstructions } from '../commands/os-instructions.ts'
import { splitInChunks } from '../commands/split-in-chunks.ts'
import { requestSystem, UNKNOWN_REQUEST } from '../connect-app/system-request.ts'

export const BackupAppDataError = defineError('BackupAppDataError')

const appDataBackup = z.object({
  appDataInfo: z.object({
    /** In bytes. */
    size: z.number().int().nonnegative(),
    dataVersion: z.number().int(),
    hasSettings: z.boolean(),
    hasData: z.boolean(),
    hash: z.string(),
  }),
  /** Hexadecimal. */
  appData: z.string(),
  /** Where it comes from, as far as that is known. */
  deviceName: z.string().optional(),
  /** A timestamp. */
  keptAt: z.number().optional(),
})

/** What an app remembers on a device: removing the app would lose it. */
export type AppDataBackup = z.infer<typeof appDataBackup>

export function isAppDataBackup(value: unknown): value is AppDataBackup {
  return appDataBackup.safeParse(value).success
}

/** Null when the app has nothing to save, or the firmware cannot do it. */
export async function readAppData(
  transport: DeviceTransport,
  appName: string,
): Promise<AppDataBackup | null> {
  const name = new ByteArrayBuilder().addAsciiStringToData(appName).build()
  const reply = await requestSystem(
    transport,
    unverifiedInstructions.getAppDataInfo,
    name,
    UNKNOWN_REQUEST,
  )
  if (reply.status !== StatusCodes.OK) return null
  const info = readInfo(new ApduParser({ data: reply.data }))
  if (!info.hasData && !info.hasSettings) return null

  const data = new Uint8Array(info.size)
  for (let size = 0; size < info.size; ) {
    const { data: part } = await requestSystem(transport, unverifiedInstructions.readAppData)
    if (part.length === 0 || size + part.length > info.size) {
      throw new BackupAppDataError(`The device gave ${size} of ${info.size} bytes.`)
    }
    data.set(part, size)
    size += part.length
  }
  requireHash(data, info.hash)
  return { appDataInfo: info, appData: bytesToHex(data) }
}

/** The device asks its user for consent. */
export async function writeAppData(
  transport: DeviceTransport,
  appName: string,
  { appDataInfo, appData }: AppDataBackup,
): Promise<void> {
  const data = readHex(appData) ?? new Uint8Array()
  requireHash(data, appDataInfo.hash)
  const start = new ByteArrayBuilder()
    .add32BitUIntToData(data.length)
    .addAsciiStringToData(appName)
    .build()
  await requestSystem(transport, unverifiedInstructions.startAppDataRestore, start)
  for (const { chunkedData } of splitInChunks(data)) {
    await requestSystem(transport, unverifiedInstructions.writeAppData, chunkedData)
  }
  await requestSystem(transport, unverifiedInstructions.commitAppData)
}

function readInfo(reply: ApduParser): AppDataBackup['appDataInfo'] {
  return {
    size: required(reply.extract32BitUInt()),
    dataVersion: required(reply.extract32BitUInt()),
    hasSettings: required(reply.extract8BitUInt()) === 1,
    hasData: required(reply.extract8BitUInt()) === 1,
    hash: bytesToHex(required(reply.extractFieldByLength(32))),
  }
}

function requireHash(data: Uint8Array, hash: string): void {
  if (bytesToHex(sha256(data)) !== hash) {
    throw new BackupAppDataError('The data does not match its hash.')
  }
}
