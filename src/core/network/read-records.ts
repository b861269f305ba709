import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { defineError, isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { isHttpError, isOutage } from './network-errors.ts'

/** For a record that the service will only have whole in a while: the next sync reads it. */
export const NotThereYet = defineError('NotThereYet')

/** So many records that all cannot be read are not odd: the service writes in another form. */
const TOO_MANY = 10

const leftOut = new Map<string, number>()

/** How many records of this source have been left out since the wallet was opened. */
export const countLeftOut = (source: string): number => leftOut.get(source) ?? 0

export function leaveOut(source: string, what: string, error: unknown): void {
  leftOut.set(source, countLeftOut(source) + 1)
  log('odd-record', `${source}: ${what} is left out`, toError(error).message)
}

/**
 * What `read` makes of each record, in one list. Services write odd ones now and then, and one must not
 * hold up a whole account: a record at which `read` fails is left out. So everything that looks into a
 * record belongs into `read`, and what follows from the number of records, such as the end of a list,
 * follows from `records`.
 */
export async function readRecords<Record, Item>(
  /**
   * The family, for all that its accounts are made of: they are read anew later, when the service may have
   * mended the record. What everybody is shown alike, such as validators, has a name of its own.
   */
  source: string,
  records: readonly Record[],
  read: (record: Record) => Item[] | Promise<Item[]>,
  atOnce = 1,
): Promise<Item[]> {
  const failures: unknown[] = []
  const items = await mapWithConcurrencyLimit(atOnce, records, async record => {
    try {
      return await read(record)
    } catch (error) {
      if (concernsAll(error)) throw error
      failures.push(error)
      leaveOut(source, 'a record', error)
      return []
    }
  })
  if (failures.length >= TOO_MANY && failures.length === records.length) throw failures[0]
  return items.flat()
}

/** They turn away whoever asks, whatever the question is. */
const TURNED_AWAY = [401, 402, 403]

/** Such an error says nothing about the record. */
const concernsAll = (error: unknown): boolean =>
  isOutage(error) ||
  (isHttpError(error) && TURNED_AWAY.includes(error.status ?? 0)) ||
  isErrorNamed(
    error,
    'AbortError',
    'TimeoutError',
    'WrongChainNode',
    'ServiceNotConfigured',
    'NotThereYet',
  )
