import { useMemo } from 'react'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import {
  type TransactionActionResult,
  useRawTransactionAction,
} from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { WaitingView } from '#renderer/shell/device-action/screens/prompts/waiting-view.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useSendFlowState } from '../../flow/flow-context.tsx'
import { useSponsoredFee } from '../sponsored-fee.ts'
import { SponsoredRentSignatureView } from './sponsored-rent-signature-view.tsx'

/** The screen of `SPONSORED_RENT_SIGNATURE`: the energy is ordered, then the device signs its payment. */
export function SponsoredRentSignatureStep() {
  const { t } = useTranslation()
  const { rent, providerName } = useSponsoredFee()
  const locale = useAppSelector(localeSelector)
  const { asset, amount } = rent.rentPayment ?? {}
  const price =
    asset?.unit && amount !== undefined
      ? formatCurrencyUnit(asset.unit, toBigNumber(amount), {
          locale,
          showCode: true,
          disableRounding: true,
        })
      : undefined
  return (
    <SponsoredRentSignatureView
      strategyLabel={t('newSendFlow.sponsoredRentSignature.explanation', {
        provider: providerName,
      })}
      feeLabel={t('newSendFlow.sponsoredRentSignature.fee')}
      feeAmountLabel={price}
    >
      {rent.toSign ? <SignPayment toSign={rent.toSign} /> : <WaitingView />}
    </SponsoredRentSignatureView>
  )
}

function SignPayment({ toSign }: { toSign: string }) {
  const action = useRawTransactionAction()
  const { payRent, refuseRent } = useSponsoredFee()
  const { account, parentAccount = null } = useSendFlowState().state.account
  const request = useMemo(
    () => account && { account, parentAccount, transaction: toSign, broadcast: false },
    [account, parentAccount, toSign],
  )
  function settle(result: TransactionActionResult) {
    if ('signedOperation' in result) payRent(result.signedOperation.signature)
    else refuseRent(result.transactionSignError)
  }
  return (
    request && (
      <DeviceActionScreen
        action={action}
        request={request}
        location={AnalyticsFlowLocation.sendModal}
        onResult={settle}
      />
    )
  )
}
