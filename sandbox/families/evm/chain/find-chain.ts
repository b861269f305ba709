import { chainRows } from './chain-rows.ts'
import type { OpenedChain } from './open-chain.ts'

type Open = () => Promise<OpenedChain>

const openers = new Map<string, Open>(
  chainRows.map(row => [
    row.currencyId,
    async () => (await import('./open-chain.ts')).openChain(row),
  ]),
)
const opened = new Map<string, Promise<OpenedChain>>()

/** For a family whose chain runs on the same machine: the services here answer for it, too. */
export function addChain(currencyId: string, open: Open): void {
  openers.set(currencyId, open)
}

/** Opened at the first question, which also loads the library behind it. */
export function findChain(currencyId: string): Promise<OpenedChain> {
  const open = openers.get(currencyId)
  if (!open) throw new Error(`The sandbox has no chain "${currencyId}"`)
  const chain = opened.get(currencyId) ?? open()
  opened.set(currencyId, chain)
  return chain
}
