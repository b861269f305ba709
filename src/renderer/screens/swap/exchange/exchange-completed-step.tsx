import { Trans } from 'react-i18next'
import { useNavigate } from 'react-router'
import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { Check, Hourglass } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { swapEventProperties } from '#design/older/banners/swap-route.ts'
import { isSponsored } from '#exchange/completion/exchange-transaction.ts'
import { getProviderName } from '#exchange/swap-service/provider-table.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { getBegunExchange } from '#renderer/screens/platform/questions/ask-to-start-exchange.ts'
import { TermsLink } from '#renderer/shell/device-action/screens/terms-link.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { CopySwapIdButton } from '../status/copy-swap-id-button.tsx'
import { useSwapProvider } from '../use-swap-provider.ts'

const categories = ['Swap', 'Sell', 'Fund']
const texts = ['completed', 'sold', 'funded']

type Props = ExchangeOffer & {
  /** The network did not say whether it has the payment. */
  isUnanswered: boolean
}

/** The payment is on its way. */
export function ExchangeCompletedStep(props: Props) {
  const { exchange, exchangeType, provider, swapId, transaction, isUnanswered } = props
  const { isEmbedded, ...origin } = getBegunExchange()?.origin ?? {}
  const { t } = useTranslation()
  const { fromAccount, fromParentAccount, toAccount } = exchange
  const currencies = {
    sourceCurrency: getAccountCurrency(fromAccount).name,
    targetCurrency: toAccount && getAccountCurrency(toAccount).name,
  }
  const isSwap = exchangeType === ExchangeType.SWAP
  return (
    <>
      <TrackPage
        category={categories[exchangeType] ?? ''}
        name="ModalStep-finished"
        provider={provider}
        isEmbeddedSwap={isEmbedded?.toString()}
        sponsored={isSponsored(transaction)?.toString()}
        {...origin}
        {...currencies}
        {...(isSwap && swapId && swapEventProperties)}
      />
      <StatusContent
        preset="spot"
        className="p-24"
        {...(isUnanswered
          ? {
              spotProps: { icon: Hourglass, appearance: 'warning' },
              title: t('send.steps.confirmation.maybeSent.title'),
              description: t('send.steps.confirmation.maybeSent.text', {
                networkName: getMainAccount(fromAccount, fromParentAccount).currency.name,
                currencyName: getAccountCurrency(fromAccount).ticker,
              }),
            }
          : {
              spotProps: { icon: Check, appearance: 'success' },
              title: t(`swap2.exchangeDrawer.${texts[exchangeType]}.title`),
              description: t(`swap2.exchangeDrawer.${texts[exchangeType]}.description`, currencies),
            })}
      >
        {isSwap && swapId && <SwapCompletedDetails swapId={swapId} provider={provider} />}
      </StatusContent>
    </>
  )
}

function SwapCompletedDetails({ swapId, provider }: { swapId: string; provider: string }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const { supportUrl, displayName } = useSwapProvider(provider) ?? {}
  const feedbackUrl = getPageUrl('swapFeedback')

  function seeDetails() {
    dispatch(closeModal('MODAL_COMPLETE_EXCHANGE'))
    void navigate('/swap/history', { state: { swapId } })
  }
  function giveFeedback(url: string) {
    const button = 'FeedbackForm'
    void track('button_clicked', { page: 'ModalStep-finished', flow: 'swap', button })
    openURL(`${url}#source=desktop`)
  }
  return (
    <div className="flex flex-col items-center gap-24">
      <CopySwapIdButton swapId={swapId} />
      {feedbackUrl && (
        <Link appearance="accent" size="sm" isExternal onClick={() => giveFeedback(feedbackUrl)}>
          {t('swap2.exchangeDrawer.completed.tellAboutYourExperience')}
        </Link>
      )}
      <p className="text-center body-3 text-balance text-muted">
        <Trans
          i18nKey="swap2.exchangeDrawer.completed.disclaimer"
          values={{ provider: displayName ?? (getProviderName(provider) || provider) }}
          components={[
            supportUrl ? <TermsLink key="help" url={supportUrl} /> : <span key="help" />,
          ]}
        />
      </p>
      <ActionButton isFull size="lg" onClick={seeDetails}>
        {t('swap2.exchangeDrawer.completed.seeDetails')}
      </ActionButton>
    </div>
  )
}
