import type { ClearSignContext } from '#clear-signing/core/clear-sign-context.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { getSelector } from '../transaction/transaction-subset.ts'

export type CallToResolve = {
  chainId: number
  /** Missing when a contract is created: nobody describes that. */
  to?: string | null
  data?: string
  /** Shown beside the call, such as the one that pays the fees. */
  otherTokens?: string[]
}

/** The signed descriptions of plugins and tokens that let an app show the call, and what failed. */
export async function resolveTransaction(
  contextModule: ContextModule,
  deviceModelId: DeviceModelId,
  { chainId, to, data = '0x', otherTokens = [] }: CallToResolve,
): Promise<ClearSignContext[]> {
  if (!to) return []
  const input = { chainId, to, data, selector: getSelector(data), deviceModelId }
  const found = await Promise.all([
    contextModule.getContexts(input, ['ETHEREUM_EXTERNAL_PLUGIN', 'ETHEREUM_TOKEN']),
    ...otherTokens.map(address =>
      contextModule.getFieldContext({ chainId, address, deviceModelId }, 'ETHEREUM_TOKEN'),
    ),
  ])
  return found.flat()
}
