import { concat, defer, map, type Observable, of } from 'rxjs'
import { TransportError } from '#core/errors/device-errors.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ApduParser } from '../apdu/apdu-parser.ts'
import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import {
  type AppAndVersion,
  isDashboardName,
  readAppAndVersion,
} from '../commands/app-and-version.ts'
import { isKitError } from '../commands/command-errors.ts'
import {
  dashboardInstructions,
  type Instruction,
  systemInstructions,
} from '../commands/os-instructions.ts'
import { readOsVersion } from '../commands/os-version.ts'

/** The app open on the device, or the system under its own name when the dashboard is. */
export function getAppAndVersion(transport: DeviceTransport): Promise<AppAndVersion> {
  return ask(transport, systemInstructions.getAppAndVersion, readAppAndVersion)
}

export type DeviceInfo = {
  /** Of the installed firmware. */
  version: string
  mcuVersion: string
  bootloaderVersion: string
  hardwareVersion: number
  targetId: number
  languageId: number
  isBootloader: boolean
  /** The small system that installs a firmware runs. */
  isOSU: boolean
  isRecoveryMode: boolean
  onboarded: boolean
  pinValidated: boolean
}

/** Only the dashboard answers; an open app refuses. */
export async function getDeviceInfo(transport: DeviceTransport): Promise<DeviceInfo> {
  const os = await ask(transport, dashboardInstructions.getOsVersion, readOsVersion)
  const { isInRecoveryMode, isOnboarded, isPinValidated } = os.secureElementFlags
  return {
    version: os.seVersion,
    mcuVersion: os.mcuSephVersion,
    bootloaderVersion: os.mcuBootloaderVersion,
    hardwareVersion: os.hwVersion,
    targetId: os.targetId,
    languageId: os.langId,
    isBootloader: os.isBootloader,
    isOSU: os.isOsu,
    isRecoveryMode: isInRecoveryMode,
    onboarded: isOnboarded,
    pinValidated: isPinValidated,
  }
}

export type QuitAppEvent = { type: 'appDetected' } | { type: 'disconnected'; expected: true }

/** Leaves the open app. The device may disconnect for a moment: the job then has to start again. */
export function quitOpenApp(
  transport: DeviceTransport,
  { name }: Pick<AppAndVersion, 'name'>,
): Observable<QuitAppEvent> {
  const detected: QuitAppEvent = { type: 'appDetected' }
  if (isDashboardName(name)) return of(detected)
  const quit = defer(() => send(transport, systemInstructions.closeApp))
  return concat(
    of(detected),
    quit.pipe(map((): QuitAppEvent => ({ type: 'disconnected', expected: true }))),
  )
}

const keyUsages = { TRUSTED_NAME: 4, COIN_META: 8 }
const SIGNATURE_TAG = 0x15

/** Descriptor and signature are hexadecimal texts. Rejects when the device refuses them. */
export async function loadPkiCertificate(
  transport: DeviceTransport,
  usage: keyof typeof keyUsages,
  descriptor: string,
  signature: string,
): Promise<void> {
  const certificate = new ByteArrayBuilder()
    .addHexaStringToData(descriptor)
    .encodeInTLVFromHexa(SIGNATURE_TAG, signature)
  const [malformed] = certificate.getErrors()
  if (malformed) throw malformed
  const { cla, ins, p2 } = systemInstructions.loadCertificate
  await transport.send(cla, ins, keyUsages[usage], p2, certificate.build())
}

async function ask<Data>(
  transport: DeviceTransport,
  instruction: Instruction,
  read: (reply: ApduParser) => Data,
): Promise<Data> {
  const reply = await send(transport, instruction)
  try {
    return read(new ApduParser({ data: reply.slice(0, -2) }))
  } catch (error) {
    throw isKitError(error) ? new TransportError(error.message) : error
  }
}

function send(transport: DeviceTransport, { cla, ins, p1, p2 }: Instruction): Promise<Uint8Array> {
  return transport.send(cla, ins, p1, p2)
}
