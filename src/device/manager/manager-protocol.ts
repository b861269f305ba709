import { z } from 'zod'

/**
 * The service that knows which apps, firmwares and language packs a device may get. What to know is
 * asked over HTTP at `MANAGER_API_BASE`; what changes or proves a device goes over a WebSocket at
 * `BASE_SOCKET_URL`, where the service talks to the device and the wallet only carries the bytes.
 */
export const managerRoutes = {
  /** GET with `deviceQuery`, answers `catalogue`. */
  apps: '/apps',
  /** GET with `deviceQuery`, answers `firmwareReport`. */
  firmware: '/firmware',
  /** GET with `deviceQuery`, answers `languagePackages`. */
  languages: '/languages',
} as const

/** Query values are texts. */
export const deviceQuery = z.object({
  targetId: z.string(),
  firmware: z.string(),
  provider: z.string(),
  clientVersion: z.string(),
  /** Keeps a user in the same share of a gradual release. */
  salt: z.string().optional(),
})

const catalogueApp = z.object({
  name: z.string(),
  version: z.string(),
  hash: z.string(),
  bytes: z.number().int().positive(),
  icon: z.string(),
  currencyId: z.string().optional(),
  dependencies: z.array(z.string()),
  /** Shown only in developer mode. */
  isDeveloperTool: z.boolean(),
})
export const catalogue = z.object({ apps: z.array(catalogueApp) })

/**
 * An update goes in two steps: the device restarts into a small installer (`osu`), which shows its
 * hash for comparison and takes the final firmware.
 */
export const firmwareUpdate = z.object({
  osu: z.object({ name: z.string(), hash: z.string(), notes: z.string().optional() }),
  final: z.object({ name: z.string(), bytes: z.number().int().positive() }),
})
export const firmwareReport = z.object({
  current: z.object({ name: z.string(), bytes: z.number().int().positive() }),
  update: firmwareUpdate.nullable(),
})

const languagePackage = z.object({
  /** Label of the device's language table, such as "french". */
  language: z.string(),
  bytes: z.number().int().positive(),
})
export const languagePackages = z.object({ packages: z.array(languagePackage) })

const managerErrorCode = z.enum([
  /** The provider does not know this device or its firmware: HTTP 404. */
  'firmware-not-recognized',
  'not-genuine',
  'unknown-app',
  'missing-dependency',
  'not-enough-space',
  /** The device answered with a status that ends the task; `status` holds it. */
  'device-refused',
  'invalid-request',
])
/** Also the body of a failed HTTP request. */
const managerError = z.object({
  code: managerErrorCode,
  message: z.string(),
  /** Four lower-case hexadecimal digits. */
  status: z.string().length(4).optional(),
  /** Names of the apps that are missing. */
  dependencies: z.array(z.string()).optional(),
})

export const installedApp = z.object({
  name: z.string(),
  version: z.string(),
  hash: z.string(),
  bytes: z.number().int().positive(),
})

/** What the secure channel can be opened for, with what its result holds. */
export const channelTasks = {
  'genuine-check': { input: z.object({}), result: z.object({}) },
  'list-apps': {
    input: z.object({}),
    /** `deviceId` stays the same for the life of a device. */
    result: z.object({ apps: z.array(installedApp), deviceId: z.string().optional() }),
  },
  'install-app': { input: z.object({ app: z.string() }), result: z.object({}) },
  'uninstall-app': { input: z.object({ app: z.string() }), result: z.object({}) },
  'install-language': { input: z.object({ language: z.string() }), result: z.object({}) },
  /** Ends with the device restarting into the installer. */
  'install-osu': { input: z.object({ firmware: z.string() }), result: z.object({}) },
  /** Asked of a device that runs the installer; ends with it restarting into the new firmware. */
  'install-firmware': { input: z.object({ firmware: z.string() }), result: z.object({}) },
  /** Asked of a device that hangs in its bootloader. */
  repair: { input: z.object({ version: z.string().optional() }), result: z.object({}) },
} as const

export type ChannelTaskName = keyof typeof channelTasks
export type ChannelTaskInput<Name extends ChannelTaskName> = z.infer<
  (typeof channelTasks)[Name]['input']
>
export type ChannelTaskResult<Name extends ChannelTaskName> = z.infer<
  (typeof channelTasks)[Name]['result']
>

const hexText = z.string().regex(/^([0-9a-f]{2})*$/)

/** The wallet opens with `start` and then answers each `exchange` once. */
export const walletMessage = z.discriminatedUnion('type', [
  z.object({
    type: z.literal('start'),
    task: z.enum(Object.keys(channelTasks) as [ChannelTaskName]),
    input: z.unknown(),
    device: deviceQuery,
  }),
  z.object({
    type: z.literal('answer'),
    id: z.number().int(),
    /** One response for each APDU sent, status included; the last one may be a refusal. */
    responses: z.array(hexText.min(4)),
  }),
])

/** Every channel ends with `result` or `error`. */
export const serviceMessage = z.discriminatedUnion('type', [
  z.object({
    type: z.literal('exchange'),
    id: z.number().int(),
    /** Sent in order; the wallet stops at the first status that is no success. */
    apdus: z.array(hexText.min(8)).min(1),
    /** The device asks its user before it answers the first of them. */
    asksUser: z.boolean(),
    /** Share of the task done when the exchange starts, 0 to 1. */
    progress: z.number().min(0).max(1),
  }),
  z.object({ type: z.literal('result'), result: z.unknown() }),
  z.object({ type: z.literal('error'), error: managerError }),
])

export type DeviceQuery = z.infer<typeof deviceQuery>
export type CatalogueApp = z.infer<typeof catalogueApp>
export type FirmwareUpdate = z.infer<typeof firmwareUpdate>
export type FirmwareReport = z.infer<typeof firmwareReport>
export type LanguagePackage = z.infer<typeof languagePackage>
export type InstalledApp = z.infer<typeof installedApp>
export type ManagerError = z.infer<typeof managerError>
export type WalletMessage = z.infer<typeof walletMessage>
export type ServiceMessage = z.infer<typeof serviceMessage>
