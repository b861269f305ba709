import { getCurrencyConfiguration } from '#core/config/currency-config.ts'
import { log } from '#core/log/log.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

/** What a family's chain code may use of the app. The configuration is read afresh at each call. */
export function createCoinApiContext(currencyId: string): CoinApiContext {
  return {
    currencyId,
    config: async (otherCurrencyId = currencyId) => getCurrencyConfiguration(otherCurrencyId),
    logger: (type, message, data) => log(type, toText(message), toText(data)),
  }
}

function toText(value: unknown): string | undefined {
  return typeof value === 'string' ? value : JSON.stringify(value, createReplacer())
}

/** Writes what JSON refuses or leaves out: big integers, errors and objects that hold themselves. */
function createReplacer() {
  const path: unknown[] = []
  return function (this: unknown, _key: string, value: unknown): unknown {
    if (typeof value === 'bigint') return `${value}n`
    if (typeof value !== 'object' || value === null) return value
    // `this` holds the value: what lies deeper on the path belongs to a finished branch.
    while (path.length > 0 && path.at(-1) !== this) path.pop()
    if (path.includes(value)) return '[Circular]'
    const written = value instanceof Error ? describeError(value) : value
    path.push(written)
    return written
  }
}

function describeError(error: Error): object {
  return { ...error, name: error.name, message: error.message }
}
