import { useTranslation } from '#core/display/use-translation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { WarningBox } from '#design/wallet/staking/warning-box.tsx'

type Props = { transaction: TransactionCommon & { mode?: string }; recipientWording: string }

/** Says that nobody can undo a payment. What is staked comes back. */
export function RecipientWarning({ transaction: { mode = 'send' }, recipientWording }: Props) {
  const { t } = useTranslation()
  if (mode !== 'send') return <DoubleCheck recipientWording={recipientWording} />
  return (
    <div className="w-full text-start">
      <WarningBox>{t('TransactionConfirm.warning', { recipientWording })}</WarningBox>
    </div>
  )
}

export function DoubleCheck({ recipientWording }: Pick<Props, 'recipientWording'>) {
  const { t } = useTranslation()
  return (
    <p className="body-2 text-balance text-muted">
      {t('TransactionConfirm.doubleCheck', { recipientWording })}
    </p>
  )
}
