import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useSendFlowNavigation } from '../../flow/flow-context.tsx'
import { findFeeTokenAccount } from '../../sponsored/quote/fee-asset.ts'
import { useSponsoredFee } from '../../sponsored/sponsored-fee.ts'

/** What the amount step shows of the sponsored fee, and whether the transfer has to wait for it. */
export function useSponsoredFeeLine(mainAccount: Account) {
  const { t } = useTranslation()
  const { navigation } = useSendFlowNavigation()
  const sponsoredFee = useSponsoredFee()
  const { available, isSelected, amounts, savings, feeAsset, feeCurrencyTicker } = sponsoredFee
  const { isUnaffordable, isRentArriving } = sponsoredFee
  const feeToken = findFeeTokenAccount(mainAccount, feeAsset)?.token
  const isLacking = isSelected && isUnaffordable
  return {
    sponsoredNudge: {
      available,
      onOpen: () => navigation.goToStep('FEE_PAYMENT'),
      badge: savings && !isSelected ? t('newSendFlow.fees.save', { amount: savings }) : undefined,
    },
    sponsoredFee:
      isSelected && amounts
        ? {
            feeAsset: feeToken && { id: feeToken.id, ticker: feeToken.ticker },
            originalValue: amounts.sponsored.originalValue,
            value: amounts.sponsored.value,
          }
        : undefined,
    sponsoredFeeError: isLacking
      ? t('newSendFlow.feePayment.unaffordable', { currency: feeCurrencyTicker })
      : undefined,
    sponsoredRentNotice: isRentArriving ? t('newSendFlow.fees.rentArriving') : undefined,
    isBlocked: isLacking || (isSelected && (isRentArriving || !amounts)),
    isLoading: isSelected && sponsoredFee.loading,
  }
}
