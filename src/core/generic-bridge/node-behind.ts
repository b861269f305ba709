import type { Account } from '#core/model/account.ts'

/** Blocks that the chain may still exchange for others, or that its services have not read yet. */
export const OPEN_BLOCKS = 100

/**
 * Whether the node has not read what the account knows already: then a confirmed payment would vanish.
 * A chain that is much shorter has begun anew.
 */
export function isBehind(height: number, account: Pick<Account, 'blockHeight' | 'operations'>) {
  const known = Math.max(account.blockHeight, findNewestHeight(account) ?? 0)
  return height < known && (height > known * 0.9 || known - height < OPEN_BLOCKS)
}

/** What a node that is behind tells is no news; least of all that a pending payment is lost. */
export const keepAsKnown = ({ lastSyncDate }: Account): Pick<Account, 'lastSyncDate'> => ({
  lastSyncDate,
})

export const findNewestHeight = ({ operations }: Pick<Account, 'operations'>) =>
  operations.find(({ blockHeight }) => blockHeight !== null)?.blockHeight
