/** Style variables by the selector that holds them; a media query holds selectors in turn. */
export type TokenTable = { [selector: string]: Variables | { [selector: string]: Variables } }
export type Variables = Record<`--${string}`, string>

type ExtractOptions = { customPrefix?: string; exclude?: string[] }

/** The variables that start with `prefix`, as a map from the rest of their names to `var(…)`. */
export function extractTokens(
  table: TokenTable,
  prefix: string,
  { customPrefix = '', exclude = [] }: ExtractOptions = {},
): Record<string, string> {
  const names = Object.values(table)
    .flatMap(variables => Object.keys(variables))
    .filter(name => name.startsWith(prefix) && !exclude.some(other => name.startsWith(other)))
  return Object.fromEntries(
    names.map(name => [customPrefix + name.slice(prefix.length).toLowerCase(), `var(${name})`]),
  )
}
