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

export function createFamilyUiModules(findLoader: (family: string) => Load | undefined) {
  const families = new Map<string, Promise<FamilyUiModule | undefined>>()

  return (family: string | undefined): FamilyUiModule | undefined => {
    const load = family && findLoader(family)
    if (!load) return undefined
    const loading = families.get(family) ?? loadPieces(load, family)
    families.set(family, loading)
    return use(loading)
  }
}

async function loadPieces(load: Load, family: string): Promise<FamilyUiModule | undefined> {
  try {
    return await load()
  } catch (error) {
    // Without its pieces, the family's accounts still have the shared screens.
    appLogger.error('the screens of a family do not load', { family }, error)
    return undefined
  }
}
