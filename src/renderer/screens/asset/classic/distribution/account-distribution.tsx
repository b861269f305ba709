import { useMemo, useRef } from 'react'
import { Navigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { listAccountShares } from '../../shares/account-shares.ts'
import { useHasBeenSeen } from '../../shares/use-has-been-seen.ts'
import { AccountDistributionRow } from './account-distribution-row.tsx'
import { distributionGrid } from './distribution-grid.ts'

const columns = ['currency', 'distribution', 'amount', 'value']

/** How a currency is spread over the accounts. */
export function AccountDistribution({ accounts }: { accounts: readonly AccountLike[] }) {
  const { t } = useTranslation()
  const hiddenIds = useAppSelector(blacklistedTokenIdsSelector)
  const shares = useMemo(() => listAccountShares(accounts, hiddenIds), [accounts, hiddenIds])
  const list = useRef<HTMLDivElement>(null)
  const isVisible = useHasBeenSeen(list)
  if (shares.length === 0) return <Navigate to="/" />
  return (
    <section className="flex flex-col gap-16">
      <h2 className="heading-4-semi-bold text-base">
        {t('accountDistribution.header', { count: shares.length })}
      </h2>
      <div ref={list} className="rounded-lg bg-surface">
        <div className={`${distributionGrid} h-40 body-3 text-muted`}>
          {columns.map(column => (
            <span key={column} className="nth-[n+3]:text-end">
              {t(`accountDistribution.columns.${column}`)}
            </span>
          ))}
        </div>
        {shares.map(share => (
          <AccountDistributionRow key={share.account.id} share={share} isVisible={isVisible} />
        ))}
      </div>
    </section>
  )
}
