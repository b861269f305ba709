import { z } from 'zod'
import { exactNumber } from '#core/network/answer-fields.ts'

// Tokens that the chain itself manages. Their issuers can pause them, and name the accounts that may
// have them, or those that may not.

const moduleStateSchema = z.object({
  paused: z.boolean().nullish(),
  allowList: z.boolean().nullish(),
  denyList: z.boolean().nullish(),
})
/** Of a token: which lists it has. Of an account: on which ones it stands. */
export type TokenModuleState = z.infer<typeof moduleStateSchema>

const entrySchema = z.object({
  token: z.object({
    tokenId: z.string().min(1),
    tokenState: z.object({ moduleState: z.unknown().optional() }).nullish(),
  }),
  tokenAccountState: z.object({
    balance: z.object({ value: exactNumber }).nullish().catch(null),
    state: z.unknown().optional(),
  }),
})
export type AccountTokenEntry = z.infer<typeof entrySchema>

export const parseTokenModuleState = (value: unknown): TokenModuleState | undefined =>
  moduleStateSchema.safeParse(value).data

/** One without its name makes all of them worthless: a token that the user has would read 0. */
export function parseAccountTokenEntries(value: unknown): AccountTokenEntry[] | undefined {
  const { data: entries = [], success } = z.array(entrySchema).safeParse(value)
  const ids = new Set(entries.map(({ token }) => token.tokenId))
  return success && ids.size === entries.length ? entries : undefined
}

export type TokenTransferStatus = 'allowed' | 'notAllowed' | 'denied' | 'unknown'

/** Whether an account may pay and be paid with a token. Without an entry it has never had any. */
export function getTokenTransferStatus(
  token: TokenModuleState,
  entry: AccountTokenEntry | undefined,
): TokenTransferStatus {
  if (!token.allowList && !token.denyList) return 'allowed'
  if (!entry) return token.allowList ? 'notAllowed' : 'allowed'
  const { state } = entry.tokenAccountState
  const lists = parseTokenModuleState(state ?? {})
  if (!lists) return 'unknown'
  if (token.denyList && lists.denyList) return 'denied'
  return token.allowList && !lists.allowList ? 'notAllowed' : 'allowed'
}

/** What the wallet keeps with a token account. */
export type TokenRestriction = { paused: boolean; transferStatus: TokenTransferStatus }

export function readRestriction(entry: AccountTokenEntry): TokenRestriction {
  const token = parseTokenModuleState(entry.token.tokenState?.moduleState)
  return {
    paused: token?.paused ?? false,
    transferStatus: token ? getTokenTransferStatus(token, entry) : 'unknown',
  }
}
