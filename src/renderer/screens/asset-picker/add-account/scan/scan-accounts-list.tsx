import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { LongWait } from '#renderer/shell/loading/long-wait.tsx'

type Props = {
  importableAccounts: Account[]
  scanning: boolean
  selectedIds: string[]
  handleSelectAll(): void
  handleDeselectAll(): void
  renderAccount(account: Account): ReactNode
}

export function ScanAccountsList(props: Props) {
  const { importableAccounts, scanning, selectedIds, renderAccount } = props
  const { t } = useTranslation()
  const count = importableAccounts.length
  const areAllSelected = importableAccounts.every(({ id }) => selectedIds.includes(id))
  const status = scanning ? 'scanning' : 'foundAccounts'
  return (
    <section className="flex flex-col gap-8">
      <div className="flex min-h-40 items-center justify-between gap-12 px-8">
        <h2 aria-live="polite" className="heading-5-semi-bold text-base">
          {t(`modularAssetDrawer.scanAccounts.status.${status}`, { count })}
        </h2>
        {count > 0 && (
          <ActionButton
            size="sm"
            appearance="no-background"
            className="-me-16"
            onClick={areAllSelected ? props.handleDeselectAll : props.handleSelectAll}
          >
            {t(
              `modularAssetDrawer.addAccounts.controls.${areAllSelected ? 'deselectAll' : 'selectAll'}`,
            )}
          </ActionButton>
        )}
      </div>
      <div>{importableAccounts.map(renderAccount)}</div>
      {scanning && <LongWait key={count} />}
    </section>
  )
}
