import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { getTransparentBalance, type ZcashAccount } from '#coins/zcash/account.ts'
import { getSpendableShieldedBalance, hasImmatureNotes } from '#coins/zcash/fees/notes.ts'
import { getReservedNullifiers } from '#coins/zcash/fees/reservations.ts'
import type { ZcashTransaction } from '#coins/zcash/transaction.ts'
import type { ZcashSender } from '#coins/zcash/transfer-type.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { usePrivateAccount } from '../private-balance/use-private-account.ts'

/** Which of the two balances the payment comes from. */
export function TransferSource(props: StepFieldsProps) {
  const account = usePrivateAccount(props.account)
  return account && <Selector {...props} account={account} />
}

function Selector({ account, transaction, onChange }: StepFieldsProps & { account: ZcashAccount }) {
  const { t } = useTranslation()
  const bridge = useAccountBridge<ZcashTransaction>(account)
  const { sender } = transaction as ZcashTransaction
  const select = (next: ZcashSender) => {
    if (next === sender) return
    onChange(bridge.updateTransaction(transaction as ZcashTransaction, { sender: next }))
  }
  const choosePublic = useEffectEvent(() => select('public'))
  useEffect(() => {
    if (!sender) choosePublic()
  }, [sender])
  const hasKey = !!account.privateInfo?.ufvk
  const isPrivate = sender === 'private'
  const text = (name: string) => t(`zcash.shielded.send.transferFrom.${name}`)
  return (
    <div className="flex flex-col gap-8" data-testid="zcash-transfer-from-selector">
      <Label as="span">{text('label')}</Label>
      <div className="grid grid-cols-2 gap-12">
        <SourceButton
          name="public"
          isPressed={!isPrivate}
          account={account}
          balance={getTransparentBalance(account)}
          onClick={() => select('public')}
        />
        <SourceButton
          name="private"
          isPressed={isPrivate}
          disabled={!hasKey}
          account={account}
          balance={getSpendableShieldedBalance(account, getReservedNullifiers(account))}
          onClick={() => select('private')}
        >
          {!hasKey && (
            <span className="body-3" data-testid="transfer-from-private-unavailable">
              {text('private.unavailable')}
            </span>
          )}
        </SourceButton>
      </div>
      {isPrivate && hasImmatureNotes(account) && (
        <Alert type="warning" data-testid="zcash-private-spendable-warning">
          {text('spendableWarning')}
        </Alert>
      )}
    </div>
  )
}

type SourceButtonProps = {
  name: ZcashSender
  isPressed: boolean
  disabled?: boolean
  account: ZcashAccount
  balance: ReturnType<typeof getTransparentBalance>
  onClick(): void
  children?: ReactNode
}

function SourceButton({ name, isPressed, disabled = false, ...props }: SourceButtonProps) {
  const { account, balance, children, onClick } = props
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  return (
    <button
      type="button"
      aria-pressed={isPressed}
      disabled={disabled}
      data-testid={`transfer-from-${name}`}
      onClick={onClick}
      className={cn(
        'flex flex-col items-start gap-4 rounded-md border p-12 text-start outline-focus focus-visible:outline-2',
        isPressed ? 'border-active' : 'border-muted-subtle',
        disabled
          ? 'cursor-default text-disabled'
          : 'cursor-pointer text-base hover:bg-surface-hover',
      )}
    >
      <span className="body-2-semi-bold">
        {t(`zcash.shielded.send.transferFrom.${name}.title`)}
      </span>
      <span className={cn('body-3', !disabled && 'text-muted')}>
        {t(`zcash.shielded.send.transferFrom.${name}.subtitle`)}
      </span>
      <span className="body-3-semi-bold tabular-nums">
        <CurrencyUnitValue showCode unit={unit} value={balance} />
      </span>
      {children}
    </button>
  )
}
