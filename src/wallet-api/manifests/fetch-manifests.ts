import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import type { Params } from '#core/network/request-format.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import { mockManifests } from './mock-manifests.ts'

/** The list of a manifest service as it came: whoever uses it checks each one. */
export async function fetchKovaAppManifests(
  url: string,
  params: Params = {},
): Promise<KovaAppManifest[]> {
  if (getEnv('MOCK')) {
    const added = getEnv('MOCK_REMOTE_KOVA_MANIFEST')
    return [...mockManifests, ...(added ? JSON.parse(added) : [])]
  }
  const { data } = await network({ url, params })
  if (!Array.isArray(data)) throw new Error('Response is not an Array')
  return data
}
