import { createAppService } from './apps/app-service.ts'
import { listApps } from './catalogue.ts'
import { createDevice, type SandboxDevice } from './device/device.ts'
import type { SandboxFamily } from './family.ts'
import { serveDevice } from './http/device-server.ts'
import { listen } from './http/listen.ts'
import { createMockDeviceServer } from './http/mock-device-server.ts'
import { hostServices, type ServiceHost } from './http/service-host.ts'
import { loadFamilies } from './load-families.ts'
import { jsonService } from './service.ts'
import { createAssetServices } from './services/asset-services.ts'
import { type CardIssuer, createCardIssuer } from './services/card/card-service.ts'
import { contentCards } from './services/content-cards.ts'
import { createHub } from './services/hub.ts'
import { createKeyRingServices } from './services/key-ring/key-ring-services.ts'
import { createManagerService } from './services/manager.ts'

export type Sandbox = {
  /** The environment variables that point the wallet here. */
  settings: Record<string, string>
  device: SandboxDevice
  card: CardIssuer
  stop(): Promise<void>
}

/** The device and every outside service, on loopback ports of their own choosing. */
export async function startSandbox(): Promise<Sandbox> {
  const families = [...(await loadFamilies()).values()]
  const apps = listApps(families)
  const device = createDevice(apps)
  device.configure({ apps: ['Ethereum'] })

  const card = createCardIssuer(() => host.addressOf('card'))

  const openOnPhone = (uri: string) =>
    fetch(`${host.addressOf('identity')}/pair?${new URLSearchParams({ uri })}`)
  const deviceListener = await listen(serveDevice(device, openOnPhone))
  const host: ServiceHost = await hostServices([
    createManagerService(apps),
    createAppService(() => host.addressOf('apps')),
    ...createKeyRingServices(() => new URL(host.addressOf('trustchain')).host),
    ...createAssetServices(
      families.flatMap(({ tokens }) => tokens ?? []),
      families.flatMap(({ unpricedTokens }) => unpricedTokens ?? []),
      (collection, query) => families.flatMap(family => family.describe?.(collection, query) ?? []),
    ),
    contentCards,
    card.service,
    createHub(),
    createMockDeviceServer(device),
    jsonService('status', { '/v2/summary.json': () => ({ incidents: [] }) }),
    jsonService('metadata', Object.assign({}, ...families.map(({ metadata }) => metadata))),
    ...families.flatMap(({ services }) => services ?? []),
  ])

  const { FEATURE_FLAGS = '{}', ...ofFamilies } = familySettings(families, host.addressOf)
  return {
    settings: {
      // Its own pages are harmless, also where the browser runs as root.
      APPS_WITHOUT_SANDBOX: new URL(host.addressOf('manager')).origin,
      DEVELOPER_TOOLS: '1',
      DEVELOPER_HUB_URL: host.addressOf('hub').replace('http:', 'ws:'),
      IMITRA_API_PORT: String(deviceListener.port),
      MOCK_SERVER_URL: host.addressOf('mock-device'),
      KOVA_MANIFEST_API: `${host.addressOf('apps')}/manifests`,
      MANAGER_API_BASE: host.addressOf('manager'),
      BASE_SOCKET_URL: host.addressOf('manager').replace('http:', 'ws:'),
      TALISO_COUNTERVALUES_API: host.addressOf('countervalues'),
      COINGECKO_API_URL: host.addressOf('prices'),
      CAL_SERVICE_URL: host.addressOf('assets'),
      NFT_METADATA_SERVICE: host.addressOf('metadata'),
      ENGAGEMENT_CLIENT: JSON.stringify({ cardsUrl: `${host.addressOf('content-cards')}/list` }),
      STATUS_API_URL: host.addressOf('status'),
      ASSETS_DATA_API: host.addressOf('assets'),
      TRUSTCHAIN_API_PROD: host.addressOf('trustchain'),
      CLOUD_SYNC_API_PROD: host.addressOf('cloud-sync'),
      CARD_BAANX_API_URL: host.addressOf('card'),
      CARD_BAANX_HOSTED_UI: `${host.addressOf('card')}/pages`,
      CARD_OAUTH_REDIRECT_URI: `${host.addressOf('card')}/done`,
      ...ofFamilies,
      FEATURE_FLAGS: JSON.stringify({
        ...JSON.parse(FEATURE_FLAGS),
        zvwPayTab: { enabled: true, params: { card_native: true } },
      }),
    },
    device,
    card,
    stop: async () => {
      await Promise.all([host.stop(), deviceListener.stop()])
    },
  }
}

function familySettings(families: SandboxFamily[], addressOf: (service: string) => string) {
  const all = families.map(({ settings }) => settings?.(addressOf) ?? {})
  const config = Object.assign({}, ...all.map(settings => settings.config))
  return Object.assign(
    { CONFIG_OVERRIDES: JSON.stringify(config) },
    ...all.map(({ env }) => env),
  ) as Record<string, string>
}
