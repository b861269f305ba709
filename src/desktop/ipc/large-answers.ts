import { randomBytes } from 'node:crypto'
import { takeOutLists } from './json-lines.ts'

const PATH = '/answers/'

export type LargeAnswers = {
  /** Gives the path at which the page finds the answer. Its long lists have paths below. */
  keep(json: Buffer): string
  read(path: string): Buffer | undefined
  /** The page has the answer with all its lists. */
  forget(path: string): void
  clear(): void
}

/** The wallet's page fetches large answers as it does its files: piece by piece takes three times as long. */
export function createLargeAnswers(): LargeAnswers {
  const kept = new Map<string, Map<string, Buffer>>()
  return {
    keep(json) {
      const path = PATH + randomBytes(16).toString('hex')
      kept.set(path, takeOutLists(json, path))
      return path
    },
    read: path => kept.get(path.slice(0, PATH.length + 32))?.get(path),
    forget: path => kept.delete(path),
    clear: () => kept.clear(),
  }
}
