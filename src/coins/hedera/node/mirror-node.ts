import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import { network } from '#core/network/network.ts'
import { type Params, requestUrl } from '#core/network/request-format.ts'
import { serviceUrl } from '#core/network/service-address.ts'

const ROOT = '/api/v1/'

/** In milliseconds. Screens that ask what something costs can do without the answer. */
const TIMEOUT = 10_000

type Body = { data: unknown; contentType?: string }

/** Long ones come as texts. */
export const wholeNumber = z.union([z.number(), z.string().regex(/^-?\d+$/)])
export type WholeNumber = z.infer<typeof wholeNumber>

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
      isQuestion: true,
      timeout: TIMEOUT,
      data: body.data,
      headers: { 'Content-Type': body.contentType ?? 'application/json' },
    }),
  })
  return data
}

const page = z.looseObject({ links: z.object({ next: z.string().nullish() }).nullish() })
const list = z.array(z.unknown())

/** `next` leads to the page after it, and is its path as this function takes it. */
export async function readMirrorPage(
  key: string,
  path: string,
): Promise<{ items: unknown[]; next?: string }> {
  const { links, [key]: items } = page.parse(await askMirror(path))
  const next = links?.next
  return {
    items: list.parse(items),
    ...(next?.startsWith(ROOT) && { next: next.slice(ROOT.length) }),
  }
}

/** The caller checks the shape of the items. */
export const readMirrorList = (key: string, path: string, params: Params): Promise<unknown[]> =>
  readAllPages((next = requestUrl({ url: path, params })) => readMirrorPage(key, next))
