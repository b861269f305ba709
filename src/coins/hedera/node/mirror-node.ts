import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { type Params, requestUrl } from '#core/network/request-format.ts'
import { serviceUrl } from '#core/network/service-address.ts'

const ROOT = '/api/v1/'

/** In milliseconds. Screens that ask what something costs can do without the answer. */
const TIMEOUT = 10_000

type Body = { data: unknown; contentType?: string }

/** Long ones come as texts. */
export type WholeNumber = number | string

/** The mirror node keeps what the network has done. */
export async function askMirror<Answer>(
  path: string,
  params?: Params,
  body?: Body,
): Promise<Answer> {
  const { data } = await network<Answer>({
    url: serviceUrl(getEnv('API_HEDERA_MIRROR'), ROOT + path),
    exactNumbers: true,
    ...(params && { params }),
    ...(body && {
      method: 'POST',
      timeout: TIMEOUT,
      data: body.data,
      headers: { 'Content-Type': body.contentType ?? 'application/json' },
    }),
  })
  return data
}

type Page<Key extends string, Item> = { [key in Key]?: Item[] } & {
  links?: { next?: string | null }
}

/** `next` leads to the page after it, and is its path as this function takes it. */
export async function readMirrorPage<Item>(
  key: string,
  path: string,
): Promise<{ items: Item[]; next?: string }> {
  const { links, [key]: items = [] } = await askMirror<Page<string, Item>>(path)
  const next = links?.next
  return {
    items: items as Item[],
    ...(next?.startsWith(ROOT) && { next: next.slice(ROOT.length) }),
  }
}

export async function readMirrorList<Item>(
  key: string,
  path: string,
  params: Params,
): Promise<Item[]> {
  const all: Item[] = []
  const seen = new Set<string>()
  let next: string | undefined = requestUrl({ url: path, params })
  while (next && seen.size !== seen.add(next).size) {
    const page: { items: Item[]; next?: string } = await readMirrorPage(key, next)
    all.push(...page.items)
    next = page.next
  }
  return all
}
