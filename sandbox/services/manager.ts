import { DEVICE_LANGUAGE_IDS } from '#core/device-models/device-languages.ts'
import {
  type CatalogueApp,
  type DeviceQuery,
  deviceQuery,
  type FirmwareReport,
  type LanguagePackage,
  managerRoutes,
} from '#device/manager/manager-protocol.ts'
import type { DeviceApp } from '../device/device-app.ts'
import { LATEST_FIRMWARE, PREVIOUS_FIRMWARE } from '../device/device-state.ts'
import { appSize, FIRMWARE_BYTES, LANGUAGE_BYTES } from '../device/system/storage.ts'
import { jsonService, type Query, type SandboxService } from '../service.ts'
import { hashOf } from './hash.ts'
import { openManagerChannel } from './manager-channel.ts'

const releaseNotes = `# ${LATEST_FIRMWARE}

- Faster start
- Clearer texts while you confirm a transaction
`

export function createManagerService(apps: DeviceApp[]): SandboxService {
  const entries = apps.map(catalogueEntry)
  const service = jsonService('manager', {
    [managerRoutes.apps]: query => {
      readDevice(query)
      return { apps: entries }
    },
    [managerRoutes.firmware]: query => firmwareReport(readDevice(query)),
    [managerRoutes.languages]: query => {
      readDevice(query)
      return { packages: languagePackages }
    },
  })
  return { ...service, connect: socket => openManagerChannel(socket, entries) }
}

/** This provider knows the devices of one maker: others are answered as unknown. */
function readDevice(query: Query): DeviceQuery {
  const device = deviceQuery.safeParse(query)
  if (!device.success)
    throw Response.json({ code: 'invalid-request', message: 'device missing' }, { status: 400 })
  if (device.data.provider !== '1')
    throw Response.json(
      { code: 'firmware-not-recognized', message: 'not found entity' },
      { status: 404 },
    )
  return device.data
}

function catalogueEntry(app: DeviceApp): CatalogueApp {
  return {
    name: app.name,
    version: app.version,
    hash: hashOf(`${app.name} ${app.version}`),
    bytes: appSize(app),
    icon: app.currencyId ?? app.name.toLowerCase().replaceAll(' ', '_'),
    currencyId: app.currencyId,
    dependencies: app.dependencies ?? [],
    isDeveloperTool: app.isDeveloperTool ?? false,
  }
}

function firmwareReport({ firmware }: DeviceQuery): FirmwareReport {
  const isOutdated = firmware.startsWith(PREVIOUS_FIRMWARE)
  return {
    current: { name: firmware, bytes: FIRMWARE_BYTES },
    update: isOutdated
      ? {
          osu: {
            name: `${LATEST_FIRMWARE}-osu`,
            hash: hashOf(LATEST_FIRMWARE),
            notes: releaseNotes,
          },
          final: { name: LATEST_FIRMWARE, bytes: FIRMWARE_BYTES },
        }
      : null,
  }
}

const languagePackages: LanguagePackage[] = Object.keys(DEVICE_LANGUAGE_IDS)
  .filter(language => language !== 'english')
  .map(language => ({ language, bytes: LANGUAGE_BYTES }))
