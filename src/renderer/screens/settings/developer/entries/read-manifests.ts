import { z } from 'zod'
import { type KovaAppManifest, kovaAppManifestSchema } from '#wallet-api/types/kova-app-manifest.ts'

/** One manifest or a list of them. Throws, with what is wrong, unless all are sound. */
export function readManifests(value: unknown): KovaAppManifest[] {
  const list = Array.isArray(value) ? value : [value]
  const { data, error } = z.array(kovaAppManifestSchema).safeParse(list)
  if (error) {
    const [issue] = error.issues
    throw new Error(`${issue?.path.join('.')}: ${issue?.message}`)
  }
  return data
}
