import { z } from 'zod'

/**
 * The HTTP interface of an emulated device, on the loopback port of `IMITRA_API_PORT`. Bodies are
 * JSON; a failure answers with a status from 400 on and `{ error }`.
 */
export const emulatorRoutes = {
  /** POST `apduRequest`, answers `apduReply`; waits as long as the device waits for its user. */
  apdu: '/apdu',
  /** GET, answers `emulatedDevice`: a transport polls it to notice plugging and unplugging. */
  device: '/device',
  /** GET answers `deviceScreen`; POSTs below it are the test controls. */
  control: '/control',
} as const

/** The HTTP status of an exchange with a device that is unplugged, or gets unplugged meanwhile. */
export const UNPLUGGED_STATUS = 410

const hexText = z.string().regex(/^([0-9a-f]{2})*$/i)

export const apduRequest = z.object({ apdu: hexText })
/** The reply with its two status bytes. */
export const apduReply = z.object({ response: hexText.min(4) })

export const emulatedModelId = z.enum(['pelloA', 'pelloB', 'pelloC', 'tavro', 'mirel', 'kyra'])

export const emulatedDevice = z.object({
  model: emulatedModelId,
  plugged: z.boolean(),
  /** Grows each time the device is plugged in or restarts, so that no poll can miss it. */
  connection: z.number().int(),
})

/** What a person in front of the device sees. */
export const deviceScreen = z.object({
  locked: z.boolean(),
  app: z.string(),
  /** The question that waits for `approve` or `refuse`. */
  question: z.object({ title: z.string(), lines: z.array(z.string()) }).nullable(),
})

/** How the device answers its own questions: after so many milliseconds, or by its buttons. */
const answers = z.union([
  z.literal('buttons'),
  z.object({ answer: z.enum(['approve', 'refuse']), after: z.number().min(0) }),
])

/** Test controls: `POST /control/<action>`, answers `deviceScreen`. */
export const emulatorActions = [
  'lock',
  'unlock',
  'approve',
  'refuse',
  'unplug',
  'plug',
  /** Closes the app and locks, as after a power cut. */
  'restart',
] as const

/** `POST /control/configure` with any of these. */
export const deviceConfiguration = z
  .object({
    model: emulatedModelId,
    name: z.string(),
    battery: z.number().int().min(0).max(100),
    charging: z.boolean(),
    firmware: z.string(),
    languageId: z.number().int(),
    onboarded: z.boolean(),
    /** Code of the onboarding step, read while the device is not onboarded. */
    onboardingStep: z.number().int().min(0).max(255),
    genuine: z.boolean(),
    /** `installer` waits for the second half of a firmware update, `bootloader` for a repair. */
    mode: z.enum(['system', 'installer', 'bootloader']),
    /** Names of the installed apps; `Bitcoin@1.6.6` stands for a version other than the latest. */
    apps: z.array(z.string()),
    answers,
  })
  .partial()

export type EmulatedModelId = z.infer<typeof emulatedModelId>
export type EmulatedDevice = z.infer<typeof emulatedDevice>
export type DeviceScreen = z.infer<typeof deviceScreen>
export type EmulatorAction = (typeof emulatorActions)[number]
export type DeviceConfiguration = z.infer<typeof deviceConfiguration>
