import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { useSendFlowNavigation } from '../../flow/flow-context.tsx'
import { STANDARD_FEE_OPTION_ID } from '../quote/use-sponsored-fee-selection.ts'
import { useSponsoredFee } from '../sponsored-fee.ts'
import { type FeePaymentOption, FeePaymentOptionsView } from './fee-payment-options-view.tsx'

/** The screen of `FEE_PAYMENT`. The transaction stays as it is until the user confirms. */
export function FeePaymentStep() {
  const { t } = useTranslation()
  const { navigation } = useSendFlowNavigation()
  const sponsoredFee = useSponsoredFee()
  const { isSelected, available, sponsoredOptionId } = sponsoredFee
  const [wantsSponsor, setWantsSponsor] = useState(isSelected)
  const learnMoreUrl = useLocalizedWebsiteUrl(getPageUrl('sponsoredFee'))
  const options = useFeePaymentOptions(wantsSponsor && available)

  function confirm() {
    if (wantsSponsor) sponsoredFee.selectSponsored()
    else sponsoredFee.selectStandard()
    navigation.goToNextStep()
  }

  return (
    <FeePaymentOptionsView
      options={options}
      disclaimer={t('newSendFlow.feePayment.disclaimer', { provider: sponsoredFee.providerName })}
      learnMoreLabel={t('common.learnMore')}
      learnMoreUrl={learnMoreUrl}
      onLearnMore={() => learnMoreUrl && openURL(learnMoreUrl)}
      confirmLabel={t('common.confirm')}
      confirmDisabled={options.some(({ selected, disabled }) => selected && disabled)}
      onSelect={id => setWantsSponsor(id === sponsoredOptionId)}
      onConfirm={confirm}
    />
  )
}

function useFeePaymentOptions(isSponsored: boolean): FeePaymentOption[] {
  const { t } = useTranslation()
  const sponsoredFee = useSponsoredFee()
  const { amounts, savings, nativeTicker, feeCurrencyTicker, isUnaffordable } = sponsoredFee
  const standard = {
    id: STANDARD_FEE_OPTION_ID,
    label: t('newSendFlow.feePayment.standard'),
    paidInLabel: t('newSendFlow.feePayment.paidIn', { currency: nativeTicker }),
    fee: amounts?.standard,
    selected: !isSponsored,
    disabled: false,
  }
  if (!sponsoredFee.available) return [standard]
  const sponsored = {
    id: sponsoredFee.sponsoredOptionId,
    label: t('newSendFlow.feePayment.sponsored'),
    paidInLabel: t('newSendFlow.feePayment.paidIn', { currency: feeCurrencyTicker }),
    fee: amounts?.sponsored,
    note: isUnaffordable
      ? t('newSendFlow.feePayment.unaffordable', { currency: feeCurrencyTicker })
      : (savings && t('newSendFlow.feePayment.savings', { amount: savings })) || undefined,
    selected: isSponsored,
    disabled: isUnaffordable || sponsoredFee.isRentArriving,
  }
  return [standard, sponsored]
}
