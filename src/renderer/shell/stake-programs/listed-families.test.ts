import { expect, test } from 'vitest'
import { serviceFeatures } from '#core/feature-flags/definitions/services.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'

const families = import.meta.glob<Record<string, CoinModuleDescriptor>>(
  '../../../coins/*/family.ts',
  { eager: true },
)
const screens = import.meta.glob<string>('../../families/*/module.ts', {
  eager: true,
  query: '?raw',
  import: 'default',
})

test('every currency with a button "Earn" has a family that knows what it does', () => {
  const listed = serviceFeatures.stakePrograms.default.params?.list ?? []
  const silent = Object.values(families)
    .flatMap(family => Object.values(family))
    .filter(({ currencyIds = [] }) => currencyIds.some(id => listed.includes(id)))
    .filter(({ isStakingEnabled }) => isStakingEnabled?.() ?? true)
    .map(({ family }) => family)
    .filter(family => {
      const module = screens[`../../families/${family}/module.ts`]
      return !module?.includes('accountHeaderManageActions')
    })
  // Without dialogs for it, `family.ts` says `isStakingEnabled: () => false`.
  expect(silent).toEqual([])
})
