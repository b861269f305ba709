import { type ContextModule, createContextModule } from '../core/context-module.ts'
import { createLoaderTools } from '../loader-tools.ts'
import { accountOwnershipLoader } from './account-ownership.ts'

/** Asked for `CONCORDIUM_ACCOUNT_OWNERSHIP` with a challenge of the device. */
export function createConcordiumContextModule(
  ...services: Parameters<typeof createLoaderTools>
): ContextModule {
  return createContextModule({ loaders: [accountOwnershipLoader(createLoaderTools(...services))] })
}
