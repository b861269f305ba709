import { z } from 'zod'
import { checkAccountSupport } from '#core/accounts/account-state.ts'
import { toError } from '#core/errors/typed-error.ts'
import {
  type AccountWithUserData,
  type StoredAccountEntry,
  storedAccountCodec,
} from '#renderer/shell/persistence/accounts/stored-account.ts'
import { parseSettings, type SettingsState } from '#renderer/shell/store/settings/settings-state.ts'

/** All others say what the wallet may do, or what its user has agreed to. */
const importedSettings = [
  'theme',
  'language',
  'counterValue',
  'currenciesSettings',
  'hideEmptyTokenAccounts',
  'filterTokenOperationsZeroAmount',
  'hideSmallValueTokenOperations',
  'blacklistedTokenIds',
] as const

const fileSchema = z.object({
  data: z.object({
    accounts: z.union([z.string(), z.array(z.unknown())]).default([]),
    settings: z.record(z.string(), z.unknown()).default({}),
  }),
})

export type FailedEntry = { name: string; reason: string }
export type AppFile = {
  accounts: AccountWithUserData[]
  failedEntries: FailedEntry[]
  settings: Partial<SettingsState>
}

/** The file of another installation, or why nothing can be taken from it. */
export async function readAppFile(value: unknown): Promise<AppFile | 'no data' | 'encrypted'> {
  const { data: file } = fileSchema.safeParse(value)
  if (!file) return 'no data'
  const { accounts: entries, settings } = file.data
  if (typeof entries === 'string') return 'encrypted'
  const accounts: AccountWithUserData[] = []
  const failedEntries: FailedEntry[] = []
  for (const entry of entries as StoredAccountEntry[]) {
    try {
      accounts.push(await decode(entry))
    } catch (error) {
      const { name, currencyId } = (entry?.data ?? {}) as { name?: string; currencyId?: string }
      failedEntries.push({
        name: String(name || currencyId || '?'),
        reason: toError(error).message,
      })
    }
  }
  return { accounts, failedEntries, settings: chooseSettings(settings) }
}

async function decode(entry: StoredAccountEntry): Promise<AccountWithUserData> {
  if (entry.version > storedAccountCodec.version) throw new Error('A newer version stored it')
  const decoded = await storedAccountCodec.decode(entry)
  const problem = checkAccountSupport(decoded[0])
  if (problem) throw problem
  return decoded
}

function chooseSettings(stored: Record<string, unknown>): Partial<SettingsState> {
  const parsed = parseSettings(stored)
  const chosen = importedSettings.filter(name => Object.hasOwn(stored, name))
  return Object.fromEntries(chosen.map(name => [name, parsed[name]]))
}
