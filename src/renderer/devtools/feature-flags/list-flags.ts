import { featureIds } from '#core/feature-flags/default-feature-flags.ts'
import type { FeatureFlag, FeatureId } from '#core/feature-flags/feature-flag.ts'
import type { FeatureFlagsState } from '#core/feature-flags/feature-flags.ts'

export type ListedFlag = { id: FeatureId; resolved: FeatureFlag; isOverridden: boolean }

export const filters = {
  all: { label: 'All', short: 'All', test: () => true },
  enabled: { label: 'Enabled', short: 'On', test: ({ resolved }: ListedFlag) => resolved.enabled },
  disabled: {
    label: 'Disabled',
    short: 'Off',
    test: ({ resolved }: ListedFlag) => !resolved.enabled,
  },
  overridden: {
    label: 'Overridden',
    short: 'Own',
    test: ({ isOverridden }: ListedFlag) => isOverridden,
  },
} satisfies Record<string, { label: string; short: string; test(flag: ListedFlag): boolean }>
export type Filter = keyof typeof filters

export const sorts = {
  name: { asc: 'A to Z', desc: 'Z to A', read: ({ id }: ListedFlag) => id.toLowerCase() },
  state: {
    asc: 'Enabled first',
    desc: 'Disabled first',
    read: ({ resolved }: ListedFlag) => (resolved.enabled ? '0' : '1'),
  },
  override: {
    asc: 'Overridden first',
    desc: 'Overridden last',
    read: ({ isOverridden }: ListedFlag) => (isOverridden ? '0' : '1'),
  },
} satisfies Record<string, { asc: string; desc: string; read(flag: ListedFlag): string }>
export type Sort = { by: keyof typeof sorts; direction: 'asc' | 'desc' }

export const listFlags = ({ resolved, overrides }: FeatureFlagsState): ListedFlag[] =>
  featureIds.map(id => ({ id, resolved: resolved[id], isOverridden: Boolean(overrides[id]) }))

export function findFlags(flags: ListedFlag[], search: string, filter: Filter, sort: Sort) {
  const query = search.trim().toLowerCase()
  const { read } = sorts[sort.by]
  const sign = sort.direction === 'asc' ? 1 : -1
  return flags
    .filter(flag => flag.id.toLowerCase().includes(query) && filters[filter].test(flag))
    .toSorted((a, b) => sign * read(a).localeCompare(read(b)) || a.id.localeCompare(b.id))
}
