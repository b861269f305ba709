import { PlainTable } from '#renderer/dev/plain-table.tsx'
import type { Tool } from '#renderer/dev/tool.ts'
import { useAccountEntries } from '#renderer/devtools/accounts/use-account-entries.ts'

export const tool: Tool = {
  label: 'Account identifiers',
  category: 'Accounts',
  desc: 'Each account as the newer model knows it, beside its id in the older one.',
  Panel: AccountEntries,
}

const columns = [
  ['Account UUID', '20%'],
  ['Network', '8%'],
  ['Type', '6%'],
  ['Path', '12%'],
  ['xpub / address', '30%'],
  ['Legacy id', '24%'],
] as const

function AccountEntries() {
  const entries = useAccountEntries()
  return (
    <div className="flex flex-col gap-12">
      <p className="body-3 text-muted">
        {entries.length} account{entries.length === 1 ? '' : 's'}
      </p>
      <PlainTable
        columns={columns}
        rows={entries.map(([accountUUID, { descriptor, legacyId }]) => ({
          key: accountUUID,
          cells: [
            accountUUID,
            descriptor.network,
            descriptor.type,
            descriptor.path,
            descriptor.type === 'utxo' ? descriptor.xpub : descriptor.address,
            <span key="id" className="text-muted">
              {legacyId ?? '—'}
            </span>,
          ],
        }))}
      />
    </div>
  )
}
