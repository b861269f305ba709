import { use } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import type { FamilyUiModule } from './family-ui-module.ts'

const loaders = import.meta.glob<FamilyUiModule>('../../families/*/module.ts', {
  import: 'familyUiModule',
})

type Loading = { promise: Promise<void>; module?: FamilyUiModule; isDone?: boolean }
const families = new Map<string, Loading>()

/**
 * The family's screen pieces, if it has any. While they are still loading, the component that asks
 * waits at the nearest `Suspense`, so that hooks among them are there from its first drawing on.
 */
export function getFamilyUiModule(family: string | undefined): FamilyUiModule | undefined {
  const load = family && loaders[`../../families/${family}/module.ts`]
  if (!load) return undefined
  const loading = families.get(family) ?? startLoading(family, load)
  if (!loading.isDone) use(loading.promise)
  return loading.module
}

function startLoading(family: string, load: () => Promise<FamilyUiModule>): Loading {
  const loading: Loading = {
    promise: load()
      .then(module => {
        loading.module = module
      })
      // Without its pieces, the family's accounts still have the shared screens.
      .catch(error => appLogger.error('screens of a family do not load', { family }, error))
      .then(() => {
        loading.isDone = true
      }),
  }
  families.set(family, loading)
  return loading
}
