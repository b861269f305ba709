import { randomBytes } from 'node:crypto'

const PATH = '/answers/'

export type LargeAnswers = {
  /** Gives the path at which the page finds the answer. */
  keep(json: Buffer): string
  /** Each answer is there once. */
  take(path: string): Buffer | undefined
  clear(): void
}

/** The wallet's page fetches large answers as it does its files: piece by piece takes three times as long. */
export function createLargeAnswers(): LargeAnswers {
  const waiting = new Map<string, Buffer>()
  return {
    keep(json) {
      const path = PATH + randomBytes(16).toString('hex')
      waiting.set(path, json)
      return path
    },
    take(path) {
      const json = waiting.get(path)
      waiting.delete(path)
      return json
    },
    clear: () => waiting.clear(),
  }
}
