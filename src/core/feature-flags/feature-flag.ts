import { z } from 'zod'
import type { featureDefinitions } from './feature-definitions.ts'

/** A flag as it was written: built in, sent by the remote configuration or overridden. */
export type FeatureFlagValue<Params = Record<string, unknown>> = {
  enabled: boolean
  desktop_version?: string
  mobile_version?: string
  languages_whitelisted?: string[]
  languages_blacklisted?: string[]
  params?: Params
}

/** A flag as the app resolves it. The markers tell what decided. */
export type FeatureFlag<Params = Record<string, unknown>> = FeatureFlagValue<Params> & {
  overridesRemote?: boolean
  overriddenByEnv?: boolean
  enabledOverriddenForCurrentLanguage?: boolean
  enabledOverriddenForCurrentVersion?: boolean
}

export type FeatureDefinition<Params = Record<string, unknown>> = {
  description: string
  default: FeatureFlagValue<Params>
  schema: z.ZodType<FeatureFlagValue<Params>>
}

type Definitions = typeof featureDefinitions
export type FeatureId = keyof Definitions
export type FeatureParams<Id extends FeatureId> = NonNullable<Definitions[Id]['default']['params']>

/** One flag of the table. Without a default it is off. */
export function feature<Params = Record<string, unknown>>(
  description: string,
  makeParamsSchema?: () => z.ZodType<Params>,
  value: FeatureFlagValue<Params> = { enabled: false },
): FeatureDefinition<Params> {
  let schema: FeatureDefinition<Params>['schema'] | undefined
  return {
    description,
    default: value,
    // Made for those few flags that have a value from outside: all of them would delay the start.
    get schema() {
      schema ??= flagSchema(makeParamsSchema?.())
      return schema
    },
  }
}

function flagSchema<Params>(paramsSchema: z.ZodType<Params> | undefined) {
  return z.looseObject({
    enabled: z.boolean(),
    desktop_version: z.string().optional(),
    mobile_version: z.string().optional(),
    languages_whitelisted: z.array(z.string()).optional(),
    languages_blacklisted: z.array(z.string()).optional(),
    params: (paramsSchema ?? params({})).optional(),
  }) as unknown as z.ZodType<FeatureFlagValue<Params>>
}

/** Params may all be missing, and unknown ones are kept: embedded apps read flags too. */
export function params<Shape extends z.ZodRawShape>(
  shape: Shape,
): z.ZodType<Partial<z.infer<z.ZodObject<Shape>>>> {
  return z.looseObject(shape).partial() as unknown as z.ZodType<
    Partial<z.infer<z.ZodObject<Shape>>>
  >
}

export const texts = z.array(z.string())
