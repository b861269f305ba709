import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { DeviceBlocker } from '#design/components/motion/device-blocker.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import type { StepProps } from '#renderer/shell/device-action/screens/host/step-views.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import { SwapProviderTermsFooter } from '#renderer/shell/device-action/screens/swap/swap-provider-terms-footer.tsx'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useSwapProvider } from '../use-swap-provider.ts'
import { getOfferedRate } from './offered-amounts.ts'

type Props = StepProps & { offer: ExchangeOffer }

/** Stands beside the device while it shows the exchange, for the user to compare. */
export function ExchangeApproval({ offer, modelId, status }: Props) {
  const { exchange, exchangeType, transaction, provider } = offer
  const { fromAccount, fromParentAccount, fromCurrency, toCurrency } = exchange
  const { t } = useTranslation()
  const config = useSwapProvider(exchangeType === ExchangeType.SWAP ? provider : undefined)
  const { currency } = getMainAccount(fromAccount, fromParentAccount)
  const { estimatedFees } = status as { estimatedFees?: BigNumber | null }
  const received = transaction.amount.times(getOfferedRate(offer)).integerValue()
  return (
    <DevicePrompt
      modelId={modelId}
      action="verify"
      title={t('swap2.exchangeDrawer.approval.title')}
      description={t('swap2.exchangeDrawer.approval.description')}
    >
      <DeviceBlocker />
      <dl className="flex w-400 max-w-full flex-col gap-12 rounded-md bg-muted-transparent p-16 body-2">
        <Amount label="send" currency={fromCurrency} amount={transaction.amount} />
        {exchangeType === ExchangeType.SWAP && toCurrency && (
          <Amount label="receive" currency={toCurrency} amount={received} />
        )}
        {estimatedFees && <Amount label="fees" currency={currency} amount={estimatedFees} />}
      </dl>
      {config && (
        <SwapProviderTermsFooter
          providerName={config.displayName}
          termsOfUseUrl={config.termsOfUseUrl}
          usefulUrls={config.usefulUrls}
        />
      )}
    </DevicePrompt>
  )
}

type AmountProps = {
  label: 'send' | 'receive' | 'fees'
  currency: CryptoOrTokenCurrency
  amount: BigNumber
}

function Amount({ label, currency, amount }: AmountProps) {
  const { t } = useTranslation()
  const write = useAmountWriter({ disableRounding: true })
  const [unit] = currency.units
  return (
    unit && (
      <div className="flex justify-between gap-16">
        <dt className="text-muted">{t(`swap2.exchangeDrawer.approval.${label}`)}</dt>
        <dd className="text-end wrap-anywhere text-base">{write(unit, amount)}</dd>
      </div>
    )
  )
}
