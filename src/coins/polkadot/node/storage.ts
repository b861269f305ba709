import { z } from 'zod'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askNode } from './ask-node.ts'
import type { Runtime } from './runtime.ts'

const KEYS_AT_ONCE = 1000

const changesAnswer = z.tuple([
  z.object({ changes: z.array(z.tuple([z.string(), z.string().nullable()])) }),
])

/** In the order of their keys; undefined where nothing is stored. */
export async function readStored(
  context: CoinApiContext,
  keys: string[],
): Promise<(string | undefined)[]> {
  const values = new Map<string, string | null>()
  for (let start = 0; start < keys.length; start += KEYS_AT_ONCE) {
    const part = keys.slice(start, start + KEYS_AT_ONCE)
    const answer = await askNode(context, 'state_queryStorageAt', [part])
    const [{ changes }] = changesAnswer.parse(answer)
    for (const [key, value] of changes) values.set(key, value)
  }
  // A node names each key, also those without a value: an answer that lacks them is no empty account.
  if (!keys.every(key => values.has(key))) throw new Error('The node does not tell what is stored')
  return keys.map(key => values.get(key) ?? undefined)
}

type Entry = [pallet: string, name: string, ...keys: unknown[]]

/** One request for values of different kinds. What is not stored has the chain's default. */
export async function readEntries<Values extends unknown[]>(
  context: CoinApiContext,
  { builder }: Runtime,
  ...entries: { [Index in keyof Values]: Entry }
): Promise<Values> {
  const items = (entries as Entry[]).map(([pallet, name, ...keys]) => {
    const { keys: codec, value, fallback } = builder.buildStorage(pallet, name)
    return { key: codec.enc(...keys), value, fallback }
  })
  const stored = await readStored(
    context,
    items.map(({ key }) => key),
  )
  return items.map(({ value, fallback }, index) => {
    const found = stored[index]
    return found === undefined ? fallback : value.dec(found)
  }) as Values
}

/** All that is stored under a name, or under the first of its keys. */
export async function readMap<Value>(
  context: CoinApiContext,
  { builder }: Runtime,
  ...[pallet, name, ...first]: Entry
): Promise<{ keys: unknown[]; value: Value }[]> {
  const { keys: codec, value } = builder.buildStorage(pallet, name)
  const prefix = codec.enc(...first)
  const keys = await readAllPages(async (last?: string) => {
    const params = [prefix, KEYS_AT_ONCE, last ?? null]
    const items = await askNode<string[]>(context, 'state_getKeysPaged', params)
    return { items, next: items.length === KEYS_AT_ONCE ? items.at(-1) : undefined }
  })
  const stored = await readStored(context, keys)
  return keys.flatMap((key, index) => {
    const found = stored[index]
    return found === undefined ? [] : [{ keys: codec.dec(key), value: value.dec(found) as Value }]
  })
}
