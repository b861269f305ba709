import { useState } from 'react'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { PlainTable } from '#renderer/dev/plain-table.tsx'
import type { Tool } from '#renderer/dev/tool.ts'
import { useAccountEntries } from '#renderer/devtools/accounts/use-account-entries.ts'
import { flattenedAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export const tool: Tool = {
  label: 'Account names',
  category: 'Accounts',
  desc: 'The names of all accounts, and which of them the user has chosen.',
  Panel: AccountNames,
}

const columns = [
  ['Name', '20%'],
  ['Account UUID', '35%'],
  ['Legacy id', '45%'],
] as const

function AccountNames() {
  const { accountNames } = useAppSelector(walletStateSelector)
  const accounts = useAppSelector(flattenedAccountsSelector)
  const entries = useAccountEntries()
  const [search, setSearch] = useState('')

  const rows = accounts.map(account => ({
    legacyId: account.id,
    accountUUID: entries.find(([, { legacyId }]) => legacyId === account.id)?.[0],
    name: selectAccountName(accountNames, account),
    isDefault: !accountNames[account.id],
  }))
  const custom = rows.filter(({ isDefault }) => !isDefault)
  const wanted = search.trim()
  const found = custom.find(({ accountUUID }) => accountUUID === wanted)
  return (
    <div className="flex flex-col gap-12">
      <TextInput
        aria-label="Account UUID"
        placeholder="Look up a name by account UUID…"
        inputClassName="font-mono"
        value={search}
        onChange={event => setSearch(event.target.value)}
      />
      {wanted && <output>{found?.name ?? 'No custom name for this account'}</output>}
      <p className="body-3 text-muted">
        {custom.length} custom, {rows.length - custom.length} default
      </p>
      <PlainTable
        columns={columns}
        rows={rows.map(({ legacyId, accountUUID, name, isDefault }) => ({
          key: legacyId,
          isMuted: isDefault,
          cells: [
            name,
            accountUUID ?? '—',
            <span key="id" className="text-muted">
              {legacyId}
            </span>,
          ],
        }))}
      />
    </div>
  )
}
