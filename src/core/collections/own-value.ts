/**
 * What a table has under a name that comes from outside. A plain look-up also finds what every object
 * inherits, such as "constructor".
 */
export function ownValue<Value>(
  table: Readonly<Record<string, Value>>,
  name: string,
): Value | undefined {
  return Object.hasOwn(table, name) ? table[name] : undefined
}
