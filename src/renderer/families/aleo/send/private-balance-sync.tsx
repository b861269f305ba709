import { useEffect, useEffectEvent, useState } from 'react'
import { getAleoResources } from '#coins/aleo/account.ts'
import { hasPrivateSource } from '#coins/aleo/modes.ts'
import { findRecordLimit } from '#coins/aleo/transaction/record-use.ts'
import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { usePrivateSync } from '../private-balance/use-private-sync.ts'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  transaction: AleoTransaction
  onComplete(): void
  onClose(): void
}

/** Nobody can send what the wallet has not found yet. */
export function PrivateBalanceSync(props: Props) {
  const { transaction, onComplete, onClose } = props
  const account = useStoredAccount(getMainAccount(props.account, props.parentAccount))
  const unit = useAccountUnit(props.account)
  const writeAmount = useAmountWriter()
  const { t } = useTranslation()
  const open = useOpen()
  const { progress, isRunning, error, start } = usePrivateSync(account)
  const [isStarted, setStarted] = useState(false)
  const isNeeded = hasPrivateSource(transaction)
  const hasKey = !!getAleoResources(account)
  const begin = useEffectEvent(async () => {
    if (isNeeded && hasKey) await start()
    setStarted(true)
  })
  useEffect(() => void begin(), [])
  // What everybody can see does not wait for it.
  const isDone = isStarted && (!isNeeded || (hasKey && !isRunning && !error))
  const limit = isDone ? findRecordLimit({ account, transaction }) : undefined
  const isOver = isDone && !limit
  const goOn = useEffectEvent(onComplete)
  useEffect(() => {
    if (isOver) goOn()
  }, [isOver])

  if (isNeeded && !hasKey) {
    return (
      <Notice
        name="noKey"
        onCancel={onClose}
        onClick={() => {
          onClose()
          open('MODAL_ALEO_VIEW_KEY', { accounts: [account] })()
        }}
      />
    )
  }
  if (isNeeded && error)
    return <Notice name="error" onCancel={onClose} onClick={() => void start()} />
  if (limit) {
    const values = { amount: writeAmount(unit, limit.most), count: limit.count }
    return <Notice name="recordLimit" values={values} onCancel={onClose} onClick={onComplete} />
  }
  return (
    <DialogBody data-testid="aleo-balance-type-sync-syncing">
      <div className="flex flex-col items-center gap-16 py-32" role="status">
        <Spinner size={32} />
        <p className="body-2-semi-bold">{t('aleo.send.balanceTypeSync.title')}</p>
        <p className="body-3 text-muted">
          {t('aleo.send.balanceTypeSync.progress', { percentage: progress })}
        </p>
      </div>
    </DialogBody>
  )
}

type NoticeProps = {
  name: string
  values?: Record<string, string | number>
  onClick(): void
  onCancel(): void
}

function Notice({ name, values, onClick, onCancel }: NoticeProps) {
  const { t } = useTranslation()
  return (
    <DialogBody data-testid={`aleo-balance-type-sync-${name}`}>
      <Banner
        appearance="warning"
        title={t(`aleo.send.balanceTypeSync.${name}.title`, values)}
        description={t(`aleo.send.balanceTypeSync.${name}.description`, values)}
        primaryAction={
          <BaseButton size="sm" onClick={onClick}>
            {t(`aleo.send.balanceTypeSync.${name}.action`)}
          </BaseButton>
        }
        secondaryAction={
          <BaseButton size="sm" appearance="transparent" onClick={onCancel}>
            {t('common.cancel')}
          </BaseButton>
        }
      />
    </DialogBody>
  )
}
