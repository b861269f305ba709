import { readFile } from 'node:fs/promises'
import type { Protocol } from 'devtools-protocol'
import type { CdpSession } from '../browser/cdp-connection.ts'
import { writeFileAtomically } from '../system/atomic-write.ts'

type Cookie = Protocol.Network.Cookie

/** Milliseconds. Scripts write cookies without a word. */
const LOOK_AGAIN = 2000

type OpenApp = {
  views: number
  /** Cookies that came with answers to the app, or were in its jar. */
  own: Set<string>
  /** Whose pages it has shown: what their scripts write is the app's, too. */
  hosts: Set<string>
}

export type AppCookies = {
  /** Before the app's first request. */
  enter(app: string): Promise<void>
  leave(app: string): Promise<void>
  notePage(app: string, url: string): void
  noteCookie(app: string, cookie: Cookie): void
  /** Whoever opens the app next is a stranger to it. From now on its cookies end with the browser. */
  forget(app: string): Promise<void>
}

/**
 * The browser has one place for the cookies of all embedded apps, and sends them with the requests of
 * any. So each app has a jar, whose cookies are in the browser while it is open. Apps that are open at
 * once still share theirs for that time. The jars outlive the browser in a file.
 */
export async function createAppCookies(page: CdpSession, file: string): Promise<AppCookies> {
  const jars = new Map<string, Cookie[]>(await readJars(file))
  const open = new Map<string, OpenApp>()
  const unstored = new Set<string>()
  let written = ''

  let last: Promise<unknown> = Promise.resolve()
  const inTurn = (job: () => Promise<void>) => {
    const done = last.then(job)
    last = done.catch(() => undefined)
    return done
  }

  const listCookies = async () => {
    const { cookies } = await page.send('Storage.getCookies', {})
    return cookies.filter(({ partitionKey }) => partitionKey?.hasCrossSiteAncestor)
  }
  const remove = async (cookies: Cookie[]) => {
    for (const { name, domain, path, partitionKey } of cookies) {
      await page.send('Network.deleteCookies', { name, domain, path, partitionKey })
    }
  }
  const isOwn = (cookie: Cookie, { own, hosts }: OpenApp) => {
    const key = keyOf(cookie)
    if (open.size === 1 || own.has(key)) return true
    const isKnown = [...open.values()].some(app => app.own.has(key))
    return !isKnown && [...hosts].some(host => isSentTo(cookie, host))
  }
  const keep = async () => {
    const cookies = await listCookies()
    for (const [id, app] of open) {
      const own = cookies.filter(cookie => isOwn(cookie, app))
      app.own = new Set(own.map(keyOf))
      jars.set(id, own)
    }
    await store()
  }
  const store = async () => {
    const text = writeJars([...jars].filter(([id]) => !unstored.has(id)))
    if (text === written) return
    try {
      await writeFileAtomically(file, [Buffer.from(text)])
      written = text
    } catch (error) {
      // Apps open also on a full disk. The next look writes again.
      console.error('Cookies of embedded apps cannot be stored:', error)
    }
  }

  let isWatching = false
  const lookAgain = () => {
    if (isWatching) return
    isWatching = true
    setTimeout(() => {
      isWatching = false
      if (open.size > 0) inTurn(keep).then(lookAgain, () => undefined) // the browser has ended
    }, LOOK_AGAIN).unref()
  }

  return {
    enter: id =>
      inTurn(async () => {
        const known = open.get(id)
        if (known) {
          known.views++
          return
        }
        if (open.size > 0) await keep()
        lookAgain()
        const jar = jars.get(id) ?? []
        open.set(id, { views: 1, own: new Set(jar.map(keyOf)), hosts: new Set() })
        const present = (await listCookies()).map(keyOf)
        for (const cookie of jar.filter(cookie => !present.includes(keyOf(cookie)))) {
          await page.send('Network.setCookie', toSetRequest(cookie, cookie.partitionKey))
        }
      }),
    leave: id =>
      inTurn(async () => {
        const app = open.get(id)
        if (!app || --app.views > 0) return
        await keep()
        open.delete(id)
        const others = [...open.values()].flatMap(({ own }) => [...own])
        await remove((await listCookies()).filter(cookie => !others.includes(keyOf(cookie))))
      }),
    notePage: (id, url) => void open.get(id)?.hosts.add(new URL(url).hostname),
    noteCookie: (id, cookie) => void open.get(id)?.own.add(keyOf(cookie)),
    forget: id =>
      inTurn(async () => {
        const own = [...(jars.get(id) ?? []).map(keyOf), ...(open.get(id)?.own ?? [])]
        jars.delete(id)
        unstored.add(id)
        await remove((await listCookies()).filter(cookie => own.includes(keyOf(cookie))))
        await store()
      }),
  }
}

const keyOf = ({ name, domain, path }: Cookie) => JSON.stringify([name, domain, path])

function isSentTo({ domain }: Cookie, host: string): boolean {
  return domain.startsWith('.') ? `.${host}`.endsWith(domain) : host === domain
}

/** A cookie as the browser takes it for a page in a frame. */
export function toSetRequest(
  { name, value, domain, path, session, expires, httpOnly }: Cookie,
  partitionKey?: Protocol.Network.CookiePartitionKey,
): Protocol.Network.SetCookieRequest {
  const isForSubdomains = domain.startsWith('.')
  return {
    name,
    value,
    path,
    httpOnly,
    partitionKey,
    url: `https://${isForSubdomains ? domain.slice(1) : domain}${path}`,
    ...(isForSubdomains && { domain }),
    // One that has expired goes, as when the user signs out.
    ...(!session && { expires: Math.max(0, expires) }),
    sameSite: 'None',
    secure: true,
  }
}

/** Those without a date end with the browser. */
function writeJars(jars: [string, Cookie[]][]): string {
  return JSON.stringify(
    jars.map(([id, cookies]) => [id, cookies.filter(({ session }) => !session)]),
  )
}

async function readJars(file: string): Promise<[string, Cookie[]][]> {
  try {
    return JSON.parse(await readFile(file, 'utf8'))
  } catch {
    return [] // the first start, or a damaged file: the user signs in anew
  }
}
