import { z } from 'zod'
import {
  type AppConfigSession,
  createAppConfigMiddleware,
  resolveAppConfigValues,
  type SavedAppConfig,
  startSession,
} from '#core/config/app-config.ts'
import { type EnvName, getEnv, setEnvValue } from '#core/env/env.ts'
import { readLocal, writeLocal } from '#renderer/devtools/storage/local-values.ts'
import { reloadPage } from '#renderer/shell/persistence/leave-page.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'

const KEY = 'devtools.appConfig'

/** Addresses by the names of their settings. Without one for staging, both are the same. */
const services = {
  prices: {
    label: 'Prices',
    addresses: { TALISO_COUNTERVALUES_API: 'TALISO_COUNTERVALUES_API_STAGING' },
  },
  assets: { label: 'Assets', addresses: { ASSETS_DATA_API: 'ASSETS_DATA_API_STAGING' } },
  walletSync: {
    label: 'Wallet sync',
    addresses: {
      TRUSTCHAIN_API_PROD: 'TRUSTCHAIN_API_STAGING',
      CLOUD_SYNC_API_PROD: 'CLOUD_SYNC_API_STAGING',
    },
  },
} satisfies Record<string, { label: string; addresses: Partial<Record<EnvName, EnvName>> }>

/** By the ids of their rows. */
export const serviceNotes: Record<string, string | undefined> = {
  walletSync: 'With another service, this installation leaves its key ring.',
} satisfies Partial<Record<keyof typeof services, string>>

const fixedNames = ['CARD_BAANX_API_URL', 'KOVA_MANIFEST_API'] satisfies EnvName[]

const address = z.url({ protocol: /^https?$/, message: 'This is no web address' })
const names = [
  ...Object.values(services).flatMap(({ addresses }) => Object.keys(addresses)),
  ...fixedNames,
]

export const appConfigMiddleware = createAppConfigMiddleware({
  schemas: Object.fromEntries(names.map(name => [name, address])),
  save: saved => writeLocal(KEY, saved),
  reload: () => void reloadPage(),
})

/** Puts into force what was chosen before the page was loaded. */
export function startAppConfig({ dispatch }: Pick<AppStore, 'dispatch'>): void {
  const saved = readSaved()
  const offered = listOffered()
  const values = resolveAppConfigValues(offered, saved.savedSelections, saved.savedDevValues)
  for (const [name, value] of Object.entries(values)) setEnvValue(name, value)
  const session = { ...offered, selections: saved.savedSelections, values }
  dispatch(startSession({ ...saved, session }))
}

function listOffered(): Pick<AppConfigSession, 'switches' | 'fixed' | 'default'> {
  const switches = Object.entries(services).map(([id, { label, addresses }]) => {
    const entries = Object.entries(addresses) as [EnvName, EnvName][]
    const prod = Object.fromEntries(entries.map(([name]) => [name, getEnv(name)]))
    const staging = Object.fromEntries(
      entries.map(([name, other]) => [name, getEnv(other) || getEnv(name)]),
    )
    return [id, { label, options: { staging, prod } }]
  })
  return {
    switches: Object.fromEntries(switches),
    fixed: Object.fromEntries(fixedNames.map(name => [name, getEnv(name)])),
    default: 'staging', // only then may developers set values of their own
  }
}

const savedSchema = z.object({
  savedSelections: z.record(z.string(), z.enum(['staging', 'prod', 'dev'])),
  savedDevValues: z.record(z.string(), address),
})

/** Until somebody chooses, the tools change nothing. */
function readSaved(): SavedAppConfig {
  const { data } = savedSchema.safeParse(readLocal(KEY))
  const selections = Object.keys(services).map(id => [id, 'prod'])
  return data ?? { savedSelections: Object.fromEntries(selections), savedDevValues: {} }
}
