import { useEffect, useState } from 'react'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useSendFlowState } from '../../flow/flow-context.tsx'
import type { SponsoredRentState } from '../rent/rent-state.ts'
import { useSponsoredFee } from '../sponsored-fee.ts'
import { SponsoredFailureView } from './sponsored-failure-view.tsx'

/** The screen of `SPONSORED_FAILURE`. */
export function SponsoredFailureStep() {
  const { t } = useTranslation()
  const { rent, retryRent, cancelRent } = useSponsoredFee()
  const { retryLockedUntil } = rent
  const isLocked = useIsAhead(retryLockedUntil)
  const locale = useAppSelector(localeSelector)
  const retryTime = new Date(retryLockedUntil ?? 0).toLocaleTimeString(locale, {
    hour: 'numeric',
    minute: '2-digit',
  })
  return (
    <SponsoredFailureView
      message={useFailureMessage()}
      retryBlockedMessage={
        isLocked ? t('newSendFlow.sponsoredFailure.retryBlocked', { time: retryTime }) : undefined
      }
      retryLabel={t('common.tryAgain')}
      retryDisabled={isLocked}
      cancelLabel={t('newSendFlow.sponsoredFailure.cancel')}
      onRetry={retryRent}
      onCancel={cancelRent}
    />
  )
}

/** What went wrong, what became of the money, and what to do now. */
function useFailureMessage(): string {
  const { t } = useTranslation()
  const { rent, feeCurrencyTicker } = useSponsoredFee()
  const { signed } = useSendFlowState().state.operation
  const locale = useAppSelector(localeSelector)
  const title = useErrorText(rent.failureError)
  const description = useErrorText(rent.failureError, 'description')

  const { rentOrderRejection } = rent
  if (rentOrderRejection?.reason === 'priceAboveApproved') {
    const { asset, amount } = rentOrderRejection.offered
    const price = asset.unit
      ? formatCurrencyUnit(asset.unit, toBigNumber(amount), { locale, showCode: true })
      : ''
    return t('newSendFlow.sponsoredFailure.priceAboveApproved', { price })
  }
  if (rentOrderRejection) {
    return t('newSendFlow.sponsoredFailure.insufficientBalance', { currency: feeCurrencyTicker })
  }
  const consequence = t(`newSendFlow.sponsoredFailure.${findConsequence(rent, signed)}`)
  return [title, consequence, description].filter(text => text).join('\n')
}

function findConsequence(rent: SponsoredRentState, signed: boolean) {
  const { failureKind, failureError, retryLockedUntil } = rent
  if (isErrorNamed(failureError, 'RentedEnergyLapsed')) return 'energyLapsed'
  if (failureKind === 'transfer') return signed ? 'transferUncertain' : 'transferNotSent'
  if (failureKind === 'delivery') return 'energyMissing'
  return retryLockedUntil === null ? 'nothingPaid' : 'orderFailed'
}

function useIsAhead(instant: number | null): boolean {
  const [now, setNow] = useState(Date.now)
  const isAhead = instant !== null && instant > now
  useEffect(() => {
    if (!isAhead) return
    const timer = setTimeout(() => setNow(Date.now()), instant - Date.now())
    return () => clearTimeout(timer)
  }, [isAhead, instant])
  return isAhead
}
