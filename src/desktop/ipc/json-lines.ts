/**
 * JSON in which each long list has a line of its own. To any other parser it is the same JSON, but a page
 * that reads it here parses a list when somebody first asks for it, or later when there is time. Of a
 * large wallet these lists are all but a hundredth.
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

/** Runs in the page as text: it may use nothing from outside itself. */
export function parseJsonLines(json: Uint8Array): unknown {
  type Branch = Record<string, unknown>

  const decoder = new TextDecoder()
  const mark = crypto.randomUUID()
  const lists: Uint8Array[] = []
  let outline = ''
  for (let start = 0, isList = false; start <= json.length; isList = !isList) {
    const lineEnd = json.indexOf(10, start)
    const end = lineEnd < 0 ? json.length : lineEnd
    const line = json.subarray(start, end)
    outline += isList ? `"${mark}${lists.push(line) - 1}"` : decoder.decode(line)
    start = end + 1
  }
  const value = JSON.parse(outline)
  const places: [branch: Branch, name: string][] = []
  if (lists.length > 0) placeLists(value)
  // A single unread list would keep the text of all.
  globalThis.requestIdleCallback?.(readRest)
  return value

  function readRest(time: IdleDeadline): void {
    for (let next = places.pop(); next; next = places.pop()) {
      void next[0][next[1]]
      if (time.timeRemaining() > 0) continue
      requestIdleCallback(readRest)
      return
    }
  }

  function placeLists(branch: Branch): void {
    for (const name in branch) {
      const part = branch[name]
      if (part instanceof Object) placeLists(part as Branch)
      else if (typeof part === 'string' && part.startsWith(mark)) {
        readWhenAsked(branch, name, Number(part.slice(mark.length)))
        places.push([branch, name])
      }
    }
  }

  function readWhenAsked(branch: Branch, name: string, place: number): void {
    let list: unknown
    const get = () => {
      list ??= shareTexts(JSON.parse(decoder.decode(lists[place])), new Map())
      delete lists[place]
      return list
    }
    Object.defineProperty(branch, name, { get, enumerable: true, configurable: true })
  }

  /** A history names the same addresses and accounts again and again. Each text is kept once. */
  function shareTexts(branch: Branch, texts: Map<string, string>): Branch {
    for (const name in branch) {
      const part = branch[name]
      if (part instanceof Object) shareTexts(part as Branch, texts)
      if (typeof part !== 'string') continue
      const same = texts.get(part)
      if (same === undefined) texts.set(part, part)
      else branch[name] = same
    }
    return branch
  }
}
