import { useEffect, useEffectEvent } from 'react'
import type { ZcashAccount } from '#coins/zcash/account.ts'
import type { ZcashTransaction } from '#coins/zcash/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { SyncProblem } from '../private-balance/sync-problem.tsx'
import { usePrivateAccount } from '../private-balance/use-private-account.ts'
import { useShieldedSync } from '../private-balance/use-shielded-sync.ts'

type Props = {
  account: Account
  transaction: TransactionCommon
  onBlockedChange(isBlocked: boolean): void
}

/** Nobody can send what the wallet has not found yet. */
export function RecipientNotice({ account, transaction, onBlockedChange }: Props) {
  const holder = usePrivateAccount(useStoredAccount(account))
  const isActive = !!holder && (transaction as ZcashTransaction).sender === 'private'
  const isBlocked = isActive && holder.privateInfo?.syncState !== 'complete'
  const report = useEffectEvent(onBlockedChange)
  useEffect(() => {
    report(isBlocked)
    return () => report(false)
  }, [isBlocked])
  return isBlocked && <MissingSync account={holder} />
}

function MissingSync({ account }: { account: ZcashAccount }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { startShieldedSync } = useShieldedSync(account)
  const { lastSyncError, progress = 0, syncState, ufvk } = account.privateInfo ?? {}
  const isRunning = syncState === 'running'
  const name = ufvk ? (isRunning ? 'running' : 'outdated') : 'inactive'
  const act = () =>
    ufvk ? void startShieldedSync() : dispatch(openModal('MODAL_ZCASH_EXPORT_KEY', { account }))
  return (
    <div className="flex flex-col gap-8">
      {lastSyncError && <SyncProblem error={lastSyncError} />}
      <Banner
        data-testid={`zcash-send-${name}`}
        title={t(`zcash.sendNotice.${name}.title`, { progress })}
        description={t(`zcash.sendNotice.${name}.description`)}
        primaryAction={
          !isRunning && (
            <BaseButton size="sm" onClick={act}>
              {t(`zcash.sendNotice.${name}.action`)}
            </BaseButton>
          )
        }
      />
    </div>
  )
}
