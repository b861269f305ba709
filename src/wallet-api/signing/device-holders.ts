import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

type Holder = Pick<KovaAppManifest, 'id' | 'name'>

/** The embedded apps that speak with a device now. The wallet's own jobs wait for them. */
let holders: readonly Holder[] = []
const listeners = new Set<() => void>()

/** Until the returned function is called. */
export function addDeviceHolder({ id, name }: Holder): () => void {
  const holder = { id, name }
  change([...holders, holder])
  return () => change(holders.filter(other => other !== holder))
}

export const getDeviceHolder = (): Holder | undefined => holders.at(-1)

export function listenToDeviceHolder(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

function change(next: readonly Holder[]): void {
  holders = next
  for (const listener of listeners) listener()
}
