import type { ReactNode } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { isSponsored } from '#exchange/completion/exchange-transaction.ts'
import { getProviderName } from '#exchange/swap-service/provider-table.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { getBegunExchange } from '#renderer/screens/platform/questions/ask-to-start-exchange.ts'
import type { StepProps } from '#renderer/shell/device-action/screens/host/step-views.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import { SwapProviderTermsFooter } from '#renderer/shell/device-action/screens/swap/swap-provider-terms-footer.tsx'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useSwapProvider } from '../use-swap-provider.ts'
import { getOfferedRate, readSignedTerms } from './offered-amounts.ts'

type Props = StepProps & { offer: ExchangeOffer }

/** Stands beside the device while it shows the exchange, for the user to compare. */
export function ExchangeApproval({ offer, modelId, status }: Props) {
  const { exchange, exchangeType, transaction, provider } = offer
  const { fromAccount, fromParentAccount, fromCurrency, toCurrency } = exchange
  const { t } = useTranslation()
  const config = useSwapProvider(exchangeType === ExchangeType.SWAP ? provider : undefined)
  const mainAccount = getMainAccount(fromAccount, fromParentAccount)
  const { estimatedFees } = status as { estimatedFees?: BigNumber | null }
  const { money, accountName } = readSignedTerms(offer)
  const locale = useDisplayLocale()
  const payer = useAccountName(mainAccount)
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
        {money && (
          <Term label="receive">
            {money.amount.toNumber().toLocaleString(locale, { maximumFractionDigits: 8 })}{' '}
            {money.currency}
          </Term>
        )}
        {accountName && <Term label="account">{accountName}</Term>}
        {estimatedFees && (
          <Amount label="fees" currency={mainAccount.currency} amount={estimatedFees} />
        )}
      </dl>
      <p className="text-center body-2 text-balance text-muted">
        {t('swap2.exchangeDrawer.approval.payment', {
          provider: getProviderName(provider) || provider,
          currency: fromCurrency.name,
          account: payer,
        })}
      </p>
      {config && (
        <SwapProviderTermsFooter
          providerName={config.displayName}
          termsOfUseUrl={config.termsOfUseUrl}
          usefulUrls={config.usefulUrls}
          sponsored={isSponsored(transaction)}
          isNeeded={getBegunExchange()?.origin.flowInitiatedFrom === 'Perps'}
        />
      )}
    </DevicePrompt>
  )
}

type TermProps = {
  label: 'send' | 'receive' | 'account' | 'fees'
  children: ReactNode
}

function Term({ label, children }: TermProps) {
  const { t } = useTranslation()
  return (
    <div className="flex justify-between gap-16">
      <dt className="text-muted">{t(`swap2.exchangeDrawer.approval.${label}`)}</dt>
      <dd className="text-end wrap-anywhere text-base">{children}</dd>
    </div>
  )
}

type AmountProps = Pick<TermProps, 'label'> & {
  currency: CryptoOrTokenCurrency
  amount: BigNumber
}

function Amount({ label, currency, amount }: AmountProps) {
  const write = useAmountWriter({ disableRounding: true })
  const [unit] = currency.units
  return unit && <Term label={label}>{write(unit, amount)}</Term>
}
