import { useEffect, useSyncExternalStore } from 'react'

/** What the animation player plays: a lottie file's content. */
export type AnimationData = { w?: number; h?: number; [more: string]: unknown }

export type AnimationLoader = () => Promise<{ default: AnimationData }>
export type AnimationSource = AnimationData | AnimationLoader

const loaded = new WeakMap<AnimationLoader, AnimationData>()
const loading = new WeakSet<AnimationLoader>()
const listeners = new Set<() => void>()

/** The data, or nothing until its loader is done. Each loader runs once for all elements. */
export function useLazyAnimation(source: AnimationSource): AnimationData | undefined {
  const animation = useSyncExternalStore(subscribe, () =>
    isLoader(source) ? loaded.get(source) : source,
  )
  useEffect(() => {
    if (isLoader(source) && !loaded.has(source) && !loading.has(source)) load(source)
  }, [source])
  return animation
}

const isLoader = (source: AnimationSource): source is AnimationLoader =>
  typeof source === 'function'

async function load(loader: AnimationLoader) {
  loading.add(loader)
  try {
    loaded.set(loader, (await loader()).default)
    for (const listener of listeners) listener()
  } catch {
    // An animation only decorates: without it the screen still works.
    loading.delete(loader)
  }
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
