import { useEffect, useEffectEvent, useRef } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useBridgeTransaction } from '#core/transactions/use-bridge-transaction.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { type Asker, AskerLine, AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { InsufficientFundsWarning } from '#design/older/alerts/insufficient-funds-warning.tsx'
import { swapEventProperties } from '#design/older/banners/swap-route.ts'
import { SendAmountFields } from '#renderer/screens/classic-send/family/send-family-fields.tsx'
import type { CheckedPayment } from '../host/fee-estimate.ts'

type Props = {
  account: AccountLike
  parentAccount: Account | undefined
  transaction: CheckedPayment['transaction']
  disableSlowStrategy?: boolean
  asker: Asker
  onContinue(edited: CheckedPayment): void
  onLeave(): void
  /** The drawer shows something else, or has closed. */
  onGone(): void
}

/** Lets the user choose the fee of the payment that a swap begins with. */
export function SwapNetworkFeesDrawer(props: Props) {
  const { account, parentAccount, disableSlowStrategy = false, asker, onContinue, onLeave } = props
  const { t } = useTranslation()
  const edited = useBridgeTransaction(undefined, () => ({
    account,
    parentAccount,
    transaction: props.transaction,
  }))
  const { transaction = props.transaction, status, bridgeError, bridgePending } = edited
  const leaveUnchanged = useEffectEvent(props.onGone)
  useEffect(() => () => leaveUnchanged(), [])

  const strategy = transaction?.feesStrategy
  const known = useRef(strategy)
  useEffect(() => {
    if (strategy && strategy !== known.current) reportStrategy(strategy)
    known.current = strategy
  }, [strategy])

  if (!transaction) return null
  const { gasPrice, amount } = status.errors
  const error = gasPrice ? undefined : (amount ?? bridgeError)
  const isReady = !bridgePending && !bridgeError && Object.keys(status.errors).length === 0
  return (
    <div className="flex min-h-0 grow flex-col">
      <TrackPage category="Swap" name="Form - Edit Fees" {...swapEventProperties} />
      <div className="scrollbar-custom flex min-h-0 grow flex-col gap-24 overflow-y-auto p-24">
        <div>
          <p className="body-2 text-muted">{t('swap2.form.details.label.feesDescription')}</p>
          <AskerProvider asker={asker}>
            <AskerLine />
          </AskerProvider>
        </div>
        <SendAmountFields
          account={getMainAccount(account, parentAccount)}
          parentAccount={null}
          transaction={transaction}
          status={status}
          onChange={next => edited.setTransaction(next as typeof transaction)}
          updateTransaction={edited.updateTransaction}
          mapStrategies={(option: { label: string; disabled?: boolean }) =>
            option.label === 'slow' && disableSlowStrategy ? { ...option, disabled: true } : option
          }
          disableSlowStrategy={disableSlowStrategy}
          disableEditGasLimit
          trackProperties={{ page: 'Swap quotes', ...swapEventProperties }}
        />
        <InsufficientFundsWarning
          account={getMainAccount(account, parentAccount)}
          gasPriceError={gasPrice}
          trackingSource="swap flow"
          handleRequestClose={onLeave}
        />
        {error && <ErrorBanner error={error} warning mb={0} />}
      </div>
      <div className="border-t border-muted-subtle p-24">
        <ActionButton
          isFull
          loading={bridgePending}
          disabled={!isReady}
          onClick={() => onContinue({ transaction, status })}
        >
          {t('common.continue')}
        </ActionButton>
      </div>
    </div>
  )
}

const reportStrategy = (button: string) =>
  void track('button_clicked', { ...swapEventProperties, button, page: 'quoteSwap' })
