/**
 * A large wallet has 100,000 operations, and its first screen needs none of them. So a part like that is
 * read when somebody first asks for it. A copy (`{ ...account }`) asks, too.
 */
export function readWhenAsked<Owner extends object, Name extends keyof Owner>(
  owner: Owner,
  name: Name,
  read: () => Owner[Name],
): void {
  let part: { value: Owner[Name] } | undefined
  const get = () => {
    part ??= { value: read() }
    return part.value
  }
  Object.defineProperty(owner, name, { get, enumerable: true, configurable: true })
}
