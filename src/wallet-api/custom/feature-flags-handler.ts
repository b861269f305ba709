import { z } from 'zod'
import { type WalletApiRequestHandlers, wrapCustomHandler } from '../server/wallet-api-server.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

const paramsSchema = z.object({ featureFlagIds: z.array(z.string()).max(1000).default([]) })

type FlagSource = {
  manifest: Pick<KovaAppManifest, 'featureFlags'>
  /** May throw for an id that it does not know. */
  getFeature(id: string): unknown
}

export function featureFlagsHandler({
  manifest: { featureFlags = [] },
  getFeature,
}: FlagSource): WalletApiRequestHandlers {
  const read = (id: string) => {
    try {
      return getFeature(id) ?? null
    } catch {
      return null // apps may know flags that this wallet lacks
    }
  }
  return {
    'custom.featureFlags.get': wrapCustomHandler((params = {}) => {
      const allowed = paramsSchema
        .parse(params)
        .featureFlagIds.filter(id => featureFlags === '*' || featureFlags.includes(id))
      return { features: Object.fromEntries(allowed.map(id => [id, read(id)])) }
    }),
  }
}
