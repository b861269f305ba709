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
  /**
   * POST the screen as last seen, answers the next one. As long as somebody asks for it, the device
   * leaves its questions to them.
   */
  watch: '/control/watch',
  /** GET, answers `lockScreenPicture`. */
  picture: '/control/picture',
} as const

/** The HTTP status of an exchange with a device that is unplugged, or gets unplugged meanwhile. */
export const UNPLUGGED_STATUS = 410

const hexText = z.string().regex(/^([0-9a-f]{2})*$/i)

export const apduRequest = z.object({
  apdu: hexText,
  /** That of `emulatedDevice` when the wallet connected: a device that has restarted refuses. */
  connection: z.number().int().optional(),
})
/** The reply with its two status bytes. */
export const apduReply = z.object({ response: hexText.min(4) })

export const emulatedModelId = z.enum(['pelloA', 'pelloB', 'pelloC', 'tavro', 'mirel', 'kyra'])

export const emulatedDevice = z.object({
  model: emulatedModelId,
  plugged: z.boolean(),
  /** Grows each time the device is plugged in or restarts, so that no poll can miss it. */
  connection: z.number().int(),
})

/** The ways to a recovery phrase: a new one, or one that is typed in or comes from elsewhere. */
const setUpRoad = z.enum(['new', 'phrase', 'card', 'subscription'])

/** What the user chooses with `continue`; a step that asks for nothing ignores it. */
export const setUpChoice = z
  .object({
    road: setUpRoad,
    /** Of the recovery phrase that is typed in. */
    words: z.union([z.literal(12), z.literal(18), z.literal(24)]),
    /** Goes through the rest of the phrase at once. */
    allWords: z.boolean(),
  })
  .partial()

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
  /** As it left the factory: without PIN, recovery phrase and apps. */
  'reset',
  /** One step or one word of the set-up on. Takes `setUpChoice`. */
  'continue',
] as const

/** What a person in front of the device sees. */
export const deviceScreen = z.object({
  model: emulatedModelId,
  firmware: z.string(),
  plugged: z.boolean(),
  locked: z.boolean(),
  app: z.string(),
  /** The question that waits for `approve` or `refuse`. */
  question: z.object({ title: z.string(), lines: z.array(z.string()) }).nullable(),
  /** All that it shows, and the buttons that go on from there. */
  shown: z.object({
    title: z.string(),
    lines: z.array(z.string()),
    buttons: z.array(
      z.object({
        label: z.string(),
        action: z.enum(emulatorActions),
        choice: setUpChoice.optional(),
      }),
    ),
  }),
  /** Hash of the lock-screen picture. */
  picture: z.string().nullable(),
})

/** The pixels as hexadecimal text: column by column from the right, each from the top down. */
export const lockScreenPicture = z.object({
  width: z.number(),
  height: z.number(),
  bitsPerPixel: z.union([z.literal(1), z.literal(4)]),
  pixels: hexText,
})

/** How the device answers its own questions: after so many milliseconds, or by its buttons. */
const answers = z.union([
  z.literal('buttons'),
  z.object({ answer: z.enum(['approve', 'refuse']), after: z.number().min(0) }),
])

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
    /** The backup card of a new recovery phrase, while its user decides and afterwards. */
    recoveryCard: z.enum(['none', 'ready', 'rejected', 'choosing']),
    genuine: z.boolean(),
    /** `installer` waits for the second half of a firmware update, `bootloader` for a repair. */
    mode: z.enum(['system', 'installer', 'bootloader']),
    /** Names of the installed apps; `Bitcoin@1.6.6` stands for a version other than the latest. */
    apps: z.array(z.string()),
    answers,
    /** The apps may sign what they cannot show. */
    blindSigning: z.boolean(),
  })
  .partial()

export type EmulatedModelId = z.infer<typeof emulatedModelId>
export type EmulatedDevice = z.infer<typeof emulatedDevice>
export type DeviceScreen = z.infer<typeof deviceScreen>
export type SetUpChoice = z.infer<typeof setUpChoice>
export type EmulatorAction = (typeof emulatorActions)[number]
export type DeviceConfiguration = z.infer<typeof deviceConfiguration>
