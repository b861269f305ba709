/** One value of the configuration. Records are merged layer over layer, other types replaced. */
export type ConfigDefinition<Value = unknown> = {
  type: 'string' | 'number' | 'boolean' | 'object'
  /** May be a getter, for what depends on environment variables. */
  readonly default: Value
  description: string
}

export type ConfigDefaults = Record<string, ConfigDefinition>
