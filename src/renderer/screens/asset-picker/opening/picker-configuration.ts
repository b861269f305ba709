import { z } from 'zod'
import type { ModularDialogParams } from '../dialog/modular-dialog.slice.ts'

/** "undefined" is a value of its own: nothing stands in that place. */
const schema = z.object({
  assets: z
    .object({
      filter: z.enum(['topNetworks', 'undefined']).optional(),
      leftElement: z.enum(['apy', 'marketTrend', 'undefined']).optional(),
      rightElement: z.enum(['balance', 'marketTrend', 'undefined']).optional(),
    })
    .optional(),
  networks: z
    .object({
      leftElement: z.enum(['numberOfAccounts', 'numberOfAccountsAndApy', 'undefined']).optional(),
      rightElement: z.enum(['balance', 'undefined']).optional(),
    })
    .optional(),
})

/** What the rows of the asset picker show. */
export type ModularDrawerConfiguration = z.infer<typeof schema>
export type AssetsConfiguration = NonNullable<ModularDrawerConfiguration['assets']>
export type NetworksConfiguration = NonNullable<ModularDrawerConfiguration['networks']>

export const accountPickerConfiguration: ModularDrawerConfiguration = {
  assets: { rightElement: 'balance' },
  networks: { leftElement: 'numberOfAccounts' },
}

export const assetPickerConfiguration: ModularDrawerConfiguration = {
  assets: { leftElement: 'undefined', rightElement: 'balance' },
  networks: { leftElement: 'numberOfAccounts', rightElement: 'balance' },
}

/** Embedded apps hand theirs over, so it may be anything. A group that it has replaces the default one. */
export function completeConfiguration(given: unknown = {}): ModularDrawerConfiguration {
  const { data, error } = schema.safeParse(given)
  if (error) console.warn('Modular Drawer invalid configuration received:', error)
  return { ...accountPickerConfiguration, ...data }
}

/** The store does not know what it keeps here. */
export function readConfiguration({ dialogConfiguration = {} }: ModularDialogParams) {
  return dialogConfiguration as ModularDrawerConfiguration
}
