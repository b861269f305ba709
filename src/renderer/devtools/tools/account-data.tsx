import { useState } from 'react'
import { selectAccountData } from '#core/account-data/account-data.ts'
import { AccountDataRouter } from '#core/account-data/account-data-router.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useAssets } from '#core/crypto-assets/use-assets.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { PlainTable } from '#renderer/dev/plain-table.tsx'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import type { Tool } from '#renderer/dev/tool.ts'
import {
  type AssetAmount,
  chainSource,
  dataKinds,
} from '#renderer/devtools/accounts/chain-source.ts'
import { readAccountData } from '#renderer/devtools/accounts/read-account-data.ts'
import { useAccountEntries } from '#renderer/devtools/accounts/use-account-entries.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'

export const tool: Tool = {
  label: 'Account data',
  category: 'Accounts',
  desc: 'Asks the chain about one account, past all that the wallet remembers.',
  Panel: AccountData,
}

const router = new AccountDataRouter([chainSource])
const columns = [
  ['Asset', '50%'],
  ['Amount', '50%'],
] as const

type Read = { kind: string; accountUUID: string; pages: { amounts: AssetAmount[] }[] }

function AccountData() {
  const { dispatch, getState } = useAppStore()
  const entries = useAccountEntries()
  const [chosen, setChosen] = useState('')
  const [accountUUID, entry] = entries.find(([uuid]) => uuid === chosen) ?? entries[0] ?? []
  const [read, setRead] = useState<Read>()
  const status = useAppSelector(state =>
    read ? selectAccountData(state, read.kind, read.accountUUID) : undefined,
  )
  const amounts = read?.pages.flatMap(page => page.amounts) ?? []
  const assets = useAssets(amounts.map(({ assetId }) => assetId))
  if (!accountUUID || !entry) return <p>There are no accounts.</p>

  async function ask(kind: string, cursor?: string) {
    if (!accountUUID || !entry) return
    const pages = cursor === undefined ? [] : (read?.pages ?? [])
    setRead({ kind, accountUUID, pages })
    const target = { kind, accountUUID, descriptor: entry.descriptor }
    const options = cursor === undefined ? {} : { cursor }
    const isNextPage = cursor !== undefined
    const data = await readAccountData({ dispatch, getState, router }, target, isNextPage, options)
    if (!data) return
    const next = { kind, accountUUID, pages: [...pages, data as Read['pages'][0]] }
    // Something else may have been asked for since.
    setRead(now => (now?.kind === kind && now.accountUUID === accountUUID ? next : now))
  }

  return (
    <div className="flex flex-col gap-16">
      <select
        aria-label="Account"
        className="rounded-sm bg-muted p-8 font-mono body-3"
        value={accountUUID}
        onChange={event => {
          setChosen(event.target.value)
          setRead(undefined)
        }}
      >
        {entries.map(([uuid, { descriptor }]) => (
          <option key={uuid} value={uuid}>
            {descriptor.network} {descriptor.path} {uuid}
          </option>
        ))}
      </select>
      <div className="flex gap-8">
        {dataKinds.map(kind => (
          <ActionButton key={kind} size="sm" appearance="gray" onClick={() => void ask(kind)}>
            Read {kind}
          </ActionButton>
        ))}
        {read && status?.nextCursor && (
          <ActionButton
            size="sm"
            appearance="gray"
            onClick={() => void ask(read.kind, status.nextCursor)}
          >
            Next page
          </ActionButton>
        )}
      </div>
      {read && (
        <>
          <PlainTable
            columns={columns}
            rows={amounts.map(({ assetId, amount }, index) => {
              const unit = assets[assetId]?.units[0]
              return {
                key: `${index} ${assetId}`,
                cells: [
                  assetId,
                  unit
                    ? formatCurrencyUnit(unit, new BigNumber(amount), { showCode: true })
                    : amount,
                ],
              }
            })}
          />
          <RawValue title="Status" value={status ?? {}} />
          <RawValue title="Data" value={read.pages} />
        </>
      )}
    </div>
  )
}
