import { type ContextModule, createContextModule } from '../core/context-module.ts'
import { createLoaderTools } from '../loader-tools.ts'
import { trc10TokenLoader } from './trc10-tokens.ts'

/** Asked for `TRON_TOKEN` with the raw part of a transaction. */
export function createTronContextModule(
  ...services: Parameters<typeof createLoaderTools>
): ContextModule {
  return createContextModule({ loaders: [trc10TokenLoader(createLoaderTools(...services))] })
}
