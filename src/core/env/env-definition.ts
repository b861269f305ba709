/** One variable of the environment registry. A parser gives `undefined` for a text it refuses. */
export type EnvDefinition<T> = {
  default: T
  parser: (raw: unknown) => T | undefined
  description: string
}
