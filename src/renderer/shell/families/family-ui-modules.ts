import { use } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import type { FamilyUiModule } from './family-ui-module.ts'

const loaders = import.meta.glob<FamilyUiModule>('./*/module.ts', {
  base: '../../families',
  import: 'familyUiModule',
})

/**
 * The family's screen pieces, if it has any. While they are still loading, the component that asks
 * waits at the nearest `Suspense`, so that hooks among them are there from its first drawing on.
 */
export const getFamilyUiModule = createFamilyUiModules(family => loaders[`./${family}/module.ts`])

type Load = () => Promise<FamilyUiModule>
type Loading = { promise: Promise<void>; module?: FamilyUiModule; isDone?: boolean }

export function createFamilyUiModules(findLoader: (family: string) => Load | undefined) {
  const families = new Map<string, Loading>()

  return (family: string | undefined): FamilyUiModule | undefined => {
    const load = family && findLoader(family)
    if (!load) return undefined
    const loading = families.get(family) ?? startLoading(load, family)
    families.set(family, loading)
    if (!loading.isDone) use(loading.promise)
    return loading.module
  }
}

function startLoading(load: Load, family: string): Loading {
  const loading: Loading = { promise: finish() }
  return loading

  async function finish() {
    try {
      const module = await load()
      loading.module = module
    } catch (error) {
      // Without its pieces, the family's accounts still have the shared screens.
      appLogger.error('the screens of a family do not load', { family }, error)
    }
    loading.isDone = true
  }
}
