import { getTransparentBalance, type ZcashAccount } from '#coins/zcash/account.ts'
import { getShieldedBalance, type ZcashPrivateInfo } from '#coins/zcash/private-info.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Lock } from '#design/norva/icons/icon-set.tsx'
import {
  Subheader,
  SubheaderRow,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { SyncProblem } from './sync-problem.tsx'
import { usePrivateAccount } from './use-private-account.ts'
import { useShieldedSync } from './use-shielded-sync.ts'

/** What the account holds where nobody else can see it. */
export default function PrivateBalanceSection({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const holder = usePrivateAccount(account)
  if (!holder) return null
  const { privateInfo } = holder
  return (
    <section className="flex flex-col gap-16" data-testid="zcash-private-balance">
      <Subheader>
        <SubheaderRow>
          <SubheaderTitle>{t('zcash.privateBalance.title')}</SubheaderTitle>
        </SubheaderRow>
      </Subheader>
      {privateInfo?.ufvk ? (
        <Balances account={holder} privateInfo={privateInfo} />
      ) : (
        <Activation account={holder} />
      )}
    </section>
  )
}

function Activation({ account }: { account: ZcashAccount }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <div className="flex flex-wrap items-center justify-between gap-16 rounded-md bg-surface p-16">
      <p className="body-2 max-w-480 text-muted">{t('zcash.privateBalance.invitation')}</p>
      <BaseButton
        size="sm"
        icon={Lock}
        data-testid="zcash-activate-private-balance"
        onClick={() => dispatch(openModal('MODAL_ZCASH_EXPORT_KEY', { account }))}
      >
        {t('zcash.privateBalance.activate')}
      </BaseButton>
    </div>
  )
}

type BalancesProps = { account: ZcashAccount; privateInfo: ZcashPrivateInfo }

function Balances({ account, privateInfo }: BalancesProps) {
  const { t } = useTranslation()
  const { startShieldedSync, stopShieldedSync } = useShieldedSync(account)
  const locale = useDisplayLocale()
  const { lastSyncError, lastSyncTimestamp, progress, syncState } = privateInfo
  const date = new Date(lastSyncTimestamp ?? 0).toLocaleString(locale, {
    dateStyle: 'medium',
    timeStyle: 'short',
  })
  const isRunning = syncState === 'running'
  const columns = [
    { name: 'public', value: getTransparentBalance(account) },
    { name: 'private', value: getShieldedBalance(privateInfo) },
  ]
  return (
    <div className="flex flex-col gap-16 rounded-md bg-surface p-16">
      <BalanceColumns
        account={account}
        columns={columns.map(({ name, value }) => ({
          label: t(`zcash.privateBalance.${name}`),
          tooltip: t(`zcash.privateBalance.${name}Tooltip`),
          value,
        }))}
      />
      {lastSyncError && <SyncProblem error={lastSyncError} />}
      <div className="flex flex-wrap items-center justify-between gap-16">
        <p className="body-3 text-muted" role="status">
          {t(`zcash.privateBalance.state.${syncState}`, { date, progress })}
          {isRunning && <RemainingTime {...privateInfo} />}
        </p>
        <BaseButton
          size="sm"
          appearance="gray"
          data-testid={isRunning ? 'zcash-stop-sync' : 'zcash-start-sync'}
          onClick={() => (isRunning ? stopShieldedSync() : void startShieldedSync())}
        >
          {t(`zcash.privateBalance.${isRunning ? 'stop' : 'start'}`)}
        </BaseButton>
      </div>
    </div>
  )
}

function RemainingTime({ estimatedTimeRemaining: { hours, minutes } }: ZcashPrivateInfo) {
  const { t } = useTranslation()
  if (hours + minutes === 0) return null
  return (
    <>
      {' '}
      · {t(`zcash.privateBalance.remaining.${hours > 0 ? 'hours' : 'minutes'}`, { hours, minutes })}
    </>
  )
}
