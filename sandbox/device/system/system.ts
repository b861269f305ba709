import { concatBytes, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { DASHBOARD_NAME } from '#device/commands/app-and-version.ts'
import {
  dashboardInstructions,
  systemInstructions,
  unverifiedInstructions,
} from '#device/commands/os-instructions.ts'
import { readBytes, uint32, withLength } from '../bytes.ts'
import { APP_NOT_FOUND, StatusError } from '../device-app.ts'
import { appDataTable } from './app-data.ts'
import { renameContact } from './contact-proofs.ts'
import type { DeviceCore, SystemAnswer, SystemTable } from './device-core.ts'
import { managerTable } from './manager-access.ts'
import { pictureTable } from './picture.ts'
import { toggleEarlyCheck } from './set-up-life.ts'

const system: SystemTable = [
  [systemInstructions.getAppAndVersion, getAppAndVersion],
  [
    systemInstructions.loadCertificate,
    ({ state }, { p1: usage }) => {
      state.certificates.add(usage)
      return undefined
    },
  ],
  [
    systemInstructions.closeApp,
    ({ state }) => {
      state.running = null
      return undefined
    },
  ],
]

const dashboard: SystemTable = [
  [dashboardInstructions.getOsVersion, getOsVersion],
  [dashboardInstructions.openApp, openApp],
  [dashboardInstructions.renameContact, renameContact],
  [dashboardInstructions.toggleEarlyCheck, switchEarlyCheck],
  [
    unverifiedInstructions.getBattery,
    ({ state }) => Uint8Array.of(state.battery, Number(state.charging)),
  ],
  [unverifiedInstructions.getDeviceName, ({ state }) => utf8ToBytes(state.name)],
  [
    unverifiedInstructions.setDeviceName,
    async ({ state, confirm }, { data }) => {
      const name = readBytes(data).text()
      await confirm('Rename device', [name], StatusCodes.USER_REFUSED_ON_DEVICE)
      state.name = name
      return undefined
    },
  ],
  ...pictureTable,
  ...appDataTable,
  ...managerTable,
]

/** Gives nothing when the instruction is one for the open app. */
export function answerFromSystem(core: DeviceCore, apdu: Apdu) {
  const inSystem = find(system, apdu)
  if (inSystem && core.state.mode === 'system') return { data: inSystem(core, apdu) }
  if (core.state.running) return undefined
  const onDashboard = find(dashboard, apdu)
  if (onDashboard) return { data: onDashboard(core, apdu) }
  const isKnownClass = dashboard.some(([{ cla }]) => cla === apdu.cla)
  throw new StatusError(
    isKnownClass ? StatusCodes.INS_NOT_SUPPORTED : StatusCodes.CLA_NOT_SUPPORTED,
  )
}

function find(table: SystemTable, { cla, ins }: Apdu): SystemAnswer | undefined {
  return table.find(([instruction]) => instruction.cla === cla && instruction.ins === ins)?.[1]
}

function getAppAndVersion({ state }: DeviceCore): Uint8Array {
  const { name, version } = state.running?.app ?? { name: DASHBOARD_NAME, version: state.firmware }
  return concatBytes(
    Uint8Array.of(1),
    withLength(name),
    withLength(version),
    withLength(Uint8Array.of(0)),
  )
}

const WHAT_AN_APP_REMEMBERS = 600

async function openApp({ state, confirm }: DeviceCore, { data }: Apdu): Promise<undefined> {
  if (!state.onboarded) throw new StatusError(StatusCodes.DEVICE_NOT_ONBOARDED_2)
  const installed = state.installed.get(readBytes(data).text())
  if (!installed) throw new StatusError(APP_NOT_FOUND)
  const { app } = installed
  await confirm(`Open ${app.name}`, [], StatusCodes.USER_REFUSED_ON_DEVICE)
  if (installed.data.length === 0) installed.data = randomBytes(WHAT_AN_APP_REMEMBERS)
  state.certificates.clear()
  const answer = app.open({
    confirm,
    model: state.model,
    version: app.version,
    certificates: state.certificates,
    findInstalled: name => state.installed.get(name)?.app,
    allowsBlindSigning: () => state.blindSigning,
  })
  state.running = { app, answer }
}

function switchEarlyCheck({ state }: DeviceCore, { p2: isOver }: Apdu): undefined {
  if (!toggleEarlyCheck(state, isOver === 1))
    throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
}

const TARGET_IDS = {
  pelloA: 0x31000001,
  pelloB: 0x32000001,
  pelloC: 0x33000001,
  tavro: 0x34000001,
  mirel: 0x35000001,
  kyra: 0x36000001,
}
const BOOTLOADER_TARGET_ID = 0x01000001
/** By the code that the device reports. */
const WORD_COUNTS = [24, 18, 12]
const RECOVERY_CARD_STATES = ['none', 'ready', 'rejected', 'choosing']

function getOsVersion({ state }: DeviceCore): Uint8Array {
  const isBootloader = state.mode === 'bootloader'
  const version = state.mode === 'installer' ? `${state.firmware}-osu` : state.firmware
  const words = (WORD_COUNTS.indexOf(state.words) << 5) | state.word
  const flags = Uint8Array.of(securityFlags(state), 0, words, state.onboardingStep)
  return concatBytes(
    uint32(isBootloader ? BOOTLOADER_TARGET_ID : TARGET_IDS[state.model]),
    withLength(version),
    withLength(flags),
    withLength(`5.${state.firmware}`),
    withLength('0.4.8'),
    withLength(Uint8Array.of(0)),
    withLength(Uint8Array.of(state.languageId)),
    withLength(Uint8Array.of(RECOVERY_CARD_STATES.indexOf(state.recoveryCard))),
  )
}

function securityFlags({ onboarded, managerAllowed }: DeviceCore['state']): number {
  const pinValidated = 0x80
  const validCertificate = 0x20
  const codeSigned = 0x02
  return (
    validCertificate |
    codeSigned |
    (managerAllowed ? 0x08 : 0) |
    (onboarded ? 0x04 | pinValidated : 0)
  )
}
