import { createSafeContext } from './safe-context.tsx'

type DisabledScope = { disabled: boolean }

const [DisabledProvider, useDisabledScope] = createSafeContext<DisabledScope>('DisabledProvider')

/** Disables everything inside it. */
export { DisabledProvider }

type Reading = { consumerName: string } & (
  | { mergeWith: { disabled?: boolean } }
  | { contextRequired: boolean }
)

/** Whether the element is disabled, by itself or by the nearest scope around it. */
export function useDisabledContext({ consumerName, ...reading }: Reading): boolean {
  const contextRequired = 'contextRequired' in reading && reading.contextRequired
  const scope = useDisabledScope({ consumerName, contextRequired })
  const own = 'mergeWith' in reading && reading.mergeWith.disabled
  return Boolean(own || scope.disabled)
}
