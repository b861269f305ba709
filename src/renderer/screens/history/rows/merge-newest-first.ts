type Dated = { time: number }
type List = readonly Dated[]

/** Of two lists, by the first one. It lives as long as the lists do. */
const knownMerges = new WeakMap<List, { other: List; merged: List }>()

/**
 * Joins lists that are newest first. Of equal times, the one in the earlier list comes first.
 *
 * The lists are joined in pairs, then the pairs, and so on, and each step is remembered: when one
 * list is replaced, only the steps above it are done again.
 */
export function mergeNewestFirst<Item extends Dated>(lists: readonly Item[][]): Item[] {
  if (lists.length < 2) return lists[0] ?? []
  const middle = lists.length >> 1
  const first = mergeNewestFirst(lists.slice(0, middle))
  const second = mergeNewestFirst(lists.slice(middle))
  if (first.length === 0) return second
  if (second.length === 0) return first

  const known = knownMerges.get(first)
  if (known?.other === second) return known.merged as Item[]
  const merged = mergeTwo(first, second)
  knownMerges.set(first, { other: second, merged })
  return merged
}

function mergeTwo<Item extends Dated>(first: Item[], second: Item[]): Item[] {
  // With its length known from the start, the list is never copied while it grows.
  const merged = new Array<Item>(first.length + second.length)
  let next = 0
  let a = 0
  let b = 0
  while (a < first.length && b < second.length) {
    const one = first[a] as Item
    const other = second[b] as Item
    if (one.time >= other.time) {
      merged[next++] = one
      a++
    } else {
      merged[next++] = other
      b++
    }
  }
  while (a < first.length) merged[next++] = first[a++] as Item
  while (b < second.length) merged[next++] = second[b++] as Item
  return merged
}
