import type { TransactionRecord } from '../node/search-transactions.ts'

type Events = TransactionRecord['events']
type Attribute = Events[number]['attributes'][number]

/**
 * What the messages did. Nodes of older chains list it by message, newer ones mark it; all else belongs
 * to the fee.
 */
export function listMessageEvents({ logs, events }: TransactionRecord): Events {
  if (logs.length > 0) return logs.flatMap(log => log.events)
  return events.filter(({ attributes }) => attributes.some(({ key }) => key === 'msg_index'))
}

/** One event may hold several movements, each of which begins with the same attribute. */
export function listRecords(events: Events, type: string): Record<string, string>[] {
  return events
    .filter(event => event.type === type)
    .flatMap(({ attributes }) => {
      const parts: Attribute[][] = []
      for (const attribute of attributes) {
        if (attribute.key === attributes[0]?.key) parts.push([])
        parts.at(-1)?.push(attribute)
      }
      return parts.map(part => Object.fromEntries(part.map(({ key, value }) => [key, value ?? ''])))
    })
}

/** All of them together, by the coin's name. One may list several, or nothing: "12uatom,5ibc/…", "0stake". */
export function sumAmounts(records: Record<string, string>[]): Map<string, bigint> {
  const sums = new Map<string, bigint>()
  for (const { amount = '' } of records) {
    for (const [, units = '', denom = ''] of amount.matchAll(/(\d+)([^,]+)/g)) {
      const sum = (sums.get(denom) ?? 0n) + BigInt(units)
      if (sum > 0n) sums.set(denom, sum)
    }
  }
  return sums
}
