/**
 * JSON in which each long list has a line of its own. To any parser it is the same JSON, but the lists can
 * be taken out without one. Of a large wallet they are all but a hundredth.
 */
export function writeJsonLines(value: unknown, longLists: ReadonlySet<string>): string | undefined {
  const mark = crypto.randomUUID()
  const lists: string[] = []
  const outline = JSON.stringify(value, (name, part) => {
    if (!longLists.has(name) || !Array.isArray(part)) return part
    lists.push(JSON.stringify(part))
    return mark
  })
  return outline
    ?.split(`"${mark}"`)
    .flatMap((piece, index) => (index === 0 ? piece : [lists[index - 1], piece]))
    .join('\n')
}

/** In bytes. Many short lists travel together, so that none of them has to wait for all. */
const GROUP_SIZE = 1024 * 1024

/**
 * Gives, under `path`, the JSON with a text in the place of each long list: "GROUP#LINE". The group lies
 * under its own path, as a piece of the same bytes.
 */
export function takeOutLists(json: Buffer, path: string): Map<string, Buffer> {
  const parts = new Map<string, Buffer>()
  const outline: Buffer[] = []
  let groupStart = -GROUP_SIZE
  let groupLine = 0
  for (let start = 0, isList = false; start <= json.length; isList = !isList) {
    const lineEnd = json.indexOf('\n', start)
    const end = lineEnd < 0 ? json.length : lineEnd
    if (isList) {
      if (start - groupStart >= GROUP_SIZE) [groupStart, groupLine] = [start, 0]
      const group = `${path}/${groupStart}`
      parts.set(group, json.subarray(groupStart, end))
      outline.push(Buffer.from(`"${group}#${groupLine}"`))
    } else {
      outline.push(json.subarray(start, end))
    }
    groupLine++
    start = end + 1
  }
  return parts.set(path, Buffer.concat(outline))
}
