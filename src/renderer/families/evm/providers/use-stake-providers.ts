import { useMemo } from 'react'
import { z } from 'zod'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

const providerSchema = z.object({
  id: z.string(),
  name: z.string(),
  /** Of its embedded app. */
  kovaAppId: z.string(),
  /** A name, and what it names: "ethereum:crypto". */
  icon: z.string().optional(),
  /** It gives a token for what is staked. */
  lst: z.boolean().optional(),
  /** In ETH. */
  min: z.number().optional(),
  /** Names a text: "compounded", "claimed". */
  rewardsStrategy: z.string().optional(),
  /** Added to the app's address. */
  queryParams: z.record(z.string(), z.string()).optional(),
})

export type StakeProvider = z.infer<typeof providerSchema>

/** Who stakes ether in an embedded app. Without pages for such apps there is nobody. */
export function useStakeProviders(): StakeProvider[] {
  const { enabled, params } = useFeature('ethStakingProviders')
  const hasApps = useWayTo('/platform/app') !== undefined
  const listed = enabled && hasApps ? params?.listProvider : undefined
  return useMemo(
    () => (listed ?? []).flatMap(provider => providerSchema.safeParse(provider).data ?? []),
    [listed],
  )
}
