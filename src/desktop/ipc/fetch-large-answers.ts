/**
 * Fetches the large answers of the main process. Their long lists follow after the first picture, which
 * shows none of them; the page stands still for one that is asked for earlier. Runs in the page, before
 * the page's own code, as text: it may use nothing from outside itself.
 */
export function connectLargeAnswers(forget: (path: string) => void) {
  type Branch = Record<string, unknown>

  // Monitoring replaces them later, and must not see the wallet's data.
  const { fetch } = globalThis
  const { open, send } = XMLHttpRequest.prototype

  let reading: Promise<unknown> = Promise.resolve()
  return {
    fetchLargeAnswer,
    /** Resolves once no list is on its way any more, also when one could not be fetched. */
    async untilListsRead(): Promise<void> {
      await reading
    },
  }

  async function fetchLargeAnswer(path: string): Promise<unknown> {
    const groups = new Map<string, string[] | undefined>()
    const places: [branch: Branch, name: string][] = []
    const outline = await fetchText(path)
    const value = JSON.parse(outline)
    if (outline.includes(`${path}/`)) placeLists(value)
    const all = fetchGroups().then(readLists)
    reading = Promise.allSettled([reading, all]) // who asks for a list gets it, or the error
    return value

    function placeLists(branch: Branch): void {
      for (const name in branch) {
        const part = branch[name]
        if (part instanceof Object) placeLists(part as Branch)
        else if (typeof part === 'string' && part.startsWith(`${path}/`)) {
          const [group, line] = part.split('#')
          readWhenAsked(branch, name, group, Number(line))
        }
      }
    }

    function readWhenAsked(branch: Branch, name: string, group = '', line: number): void {
      let list: unknown
      const get = () => {
        if (list) return list
        const lines = groups.get(group) ?? fetchNow(group).split('\n')
        groups.set(group, lines)
        list = shareTexts(JSON.parse(lines[line] ?? ''))
        return list
      }
      Object.defineProperty(branch, name, { get, enumerable: true, configurable: true })
      groups.set(group, undefined)
      places.push([branch, name])
    }

    async function fetchGroups(): Promise<void> {
      if (groups.size > 0) await untilPainted()
      const fetchGroup = async (group: string) => {
        const text = await fetchText(group)
        if (!groups.get(group)) groups.set(group, text.split('\n'))
      }
      await Promise.all([...groups.keys()].map(fetchGroup))
      forget(path)
    }

    /** A list takes less memory than its text. */
    async function readLists(): Promise<void> {
      let time = await untilIdle()
      for (let next = places.pop(); next; next = places.pop()) {
        void next[0][next[1]]
        if (time.timeRemaining() === 0) time = await untilIdle()
      }
      groups.clear()
    }
  }

  async function fetchText(path: string): Promise<string> {
    return (await fetch(path)).text()
  }

  function fetchNow(path: string): string {
    const request = new XMLHttpRequest()
    open.call(request, 'GET', path, false)
    send.call(request)
    return request.responseText
  }

  function untilIdle(): Promise<IdleDeadline> {
    return new Promise(resolve => requestIdleCallback(resolve))
  }

  function untilPainted(): Promise<void> {
    return new Promise(resolve => {
      const observer = new PerformanceObserver(list => {
        if (list.getEntriesByName('first-contentful-paint').length > 0) resolve()
      })
      observer.observe({ type: 'paint', buffered: true })
    })
  }

  /**
   * A history names the same addresses and accounts again and again. Each text is kept once. In a very
   * long one, names whose texts are always new, such as "date", are left alone: they take the longest.
   */
  function shareTexts(
    branch: Branch,
    texts = new Map<string, string>(),
    newInARow: Record<string, number> = {},
  ): Branch {
    for (const name in branch) {
      const part = branch[name]
      if (part instanceof Object) shareTexts(part as Branch, texts, newInARow)
      const count = newInARow[name] ?? 0
      if (typeof part !== 'string' || count > 1000) continue
      const same = texts.get(part)
      newInARow[name] = same === undefined ? count + 1 : 0
      if (same === undefined) texts.set(part, part)
      else branch[name] = same
    }
    return branch
  }
}
