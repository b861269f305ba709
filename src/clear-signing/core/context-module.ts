import {
  CLEAR_SIGN_CONTEXT_TYPES,
  type ClearSignContext,
  type ClearSignContextType,
} from './clear-sign-context.ts'
import type { ContextInput, FieldContextInput } from './context-input.ts'
import type { ContextFieldLoader, ContextLoader } from './context-loader.ts'
import type { BlindSigningEvent, SigningEvent, SigningReporter } from './signing-events.ts'
import type { TypedDataFilters, TypedDataLoader, TypedDataRequest } from './typed-data-filters.ts'

/** Finds signed descriptions of what is about to be signed. Talks to services, never to the device. */
export type ContextModule = {
  /** In the order of the loaders. Failures stand in the list, beside what the others found. */
  getContexts(
    input: ContextInput,
    expectedTypes?: readonly ClearSignContextType[],
  ): Promise<ClearSignContext[]>
  getFieldContext(
    field: FieldContextInput,
    expectedType: ClearSignContextType,
  ): Promise<ClearSignContext>
  /** Rejects when nothing describes the message. */
  getTypedDataFilters(request: TypedDataRequest): Promise<TypedDataFilters>
  report(event: BlindSigningEvent): Promise<void>
  signReport(event: SigningEvent): Promise<void>
}

export type ContextModuleParts = {
  loaders: readonly ContextLoader[]
  fieldLoaders?: readonly ContextFieldLoader[]
  typedDataLoader?: TypedDataLoader
  reporter?: SigningReporter
}

export function createContextModule({
  loaders,
  fieldLoaders = [],
  typedDataLoader = refuseTypedData,
  reporter,
}: ContextModuleParts): ContextModule {
  return {
    async getContexts(input, expectedTypes = CLEAR_SIGN_CONTEXT_TYPES) {
      const able = loaders.filter(loader => loader.canHandle(input, expectedTypes))
      return (await Promise.all(able.map(loader => loader.load(input)))).flat()
    },

    async getFieldContext(field, expectedType) {
      for (const loader of fieldLoaders) {
        if (!loader.canHandle(field, expectedType)) continue
        const context = await loader.loadField(field)
        if (context.type !== 'ERROR') return context
      }
      const error = `Loader not found for field: ${JSON.stringify(field)} and expected type: ${expectedType}`
      return { type: 'ERROR', error: new Error(error) }
    },

    getTypedDataFilters: request => typedDataLoader(request),
    report: async event => void (await reporter?.report(event)),
    signReport: async event => void (await reporter?.signReport(event)),
  }
}

async function refuseTypedData(): Promise<never> {
  throw new Error('[ContextModule] getTypedDataFilters is not supported for this chain')
}
