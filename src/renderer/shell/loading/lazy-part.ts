import { type ComponentType, createElement, lazy, type ReactNode, useState } from 'react'
import { appLogger } from '#core/log/app-logger.ts'

export type LoadPart<Props> = () => Promise<{ default: ComponentType<Props> }>
export type LazyPart<Props> = ((props: Props) => ReactNode) & { preload(): Promise<unknown> }

const parts = new Set<Pick<LazyPart<never>, 'preload'>>()

/**
 * A part of the screen whose code comes later; until then it waits at the nearest `Suspense`. What is
 * only `lazy` waits at its first drawing in any case, and leaves its place empty for 300 ms.
 */
export function lazyPart<Props extends object>(load: LoadPart<Props>): LazyPart<Props> {
  let Loaded: ComponentType<Props> | undefined
  let loading: ReturnType<LoadPart<Props>> | undefined

  function preload() {
    loading ??= load().then(module => {
      Loaded = module.default
      return module
    })
    return loading
  }
  const Later = lazy(preload)

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each part, on loading
  function Part(props: Props) {
    const [Content] = useState<ComponentType<Props>>(() => Loaded ?? Later)
    return createElement(Content, props)
  }

  const part = Object.assign(Part, { preload })
  parts.add(part)
  return part
}

/** Loads all parts one by one while there is nothing else to do. */
export async function preloadParts(): Promise<void> {
  // Those that a part brings along are in the set by the time that its turn ends.
  for (const part of parts) {
    await new Promise(resolve => requestIdleCallback(resolve))
    await part.preload().catch(error => appLogger.warn('a part does not load', error))
  }
}
