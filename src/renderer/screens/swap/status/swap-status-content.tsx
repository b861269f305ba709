import type { ReactNode } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import {
  CheckmarkCircleFill,
  Clock,
  DeleteCircleFill,
  ExternalLink,
} from '#design/norva/icons/icon-set.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { ProviderIcon } from '#design/wallet/indicators/provider-icon.tsx'
import { getProviderName } from '#exchange/swap-service/provider-table.ts'
import type { SwapStatusValue } from '#exchange/types/swap-status.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useSwapProvider } from '../use-swap-provider.ts'
import { CopySwapIdButton } from './copy-swap-id-button.tsx'
import { SwapEarnPromoterBanner } from './swap-earn-promoter-banner.tsx'
import { type SwapStatusView, toSwapDisplayStatus } from './swap-status-view.ts'

type Props = SwapStatusView & {
  swapId: string
  isOfPerps?: boolean
  /** Nothing is known yet. */
  isLoading: boolean
  onClose(): void
}

/** Both sides of a swap: what was sent, what comes, and how far each is. */
export function SwapStatusContent(props: Props) {
  const { sendCurrency, receiveCurrency, provider, explorerUrl, isLoading, onClose } = props
  const { t } = useTranslation()
  const areLegsLoading = isLoading || !sendCurrency || !receiveCurrency
  return (
    <div className="flex flex-col gap-24">
      <Header {...props} />
      <section className="flex flex-col gap-12">
        <h3 className="body-1-semi-bold">
          {t('swap2.modals.transactionStatus.sections.status.heading')}
        </h3>
        <ol className="flex flex-col rounded-md bg-muted-transparent p-16">
          <Leg
            side="send"
            status={props.sendStatus}
            nextStatus={props.receiveStatus}
            currency={sendCurrency}
            amount={props.sentAmount}
            isLoading={areLegsLoading}
          />
          <Leg
            side="receive"
            status={props.receiveStatus}
            currency={receiveCurrency}
            amount={props.receivedAmount}
            isLoading={areLegsLoading}
          />
        </ol>
      </section>
      {sendCurrency && receiveCurrency && provider && (
        <SwapEarnPromoterBanner
          sendCurrency={sendCurrency}
          receiveCurrency={receiveCurrency}
          provider={provider}
          onClose={onClose}
        />
      )}
      <Details {...props} />
      {explorerUrl && (
        <ActionButton
          isFull
          appearance="gray"
          icon={ExternalLink}
          onClick={() =>
            openURL(explorerUrl, 'SwapTransactionStatus_ViewExplorer', {}, { sensitive: true })
          }
        >
          {t('swap2.modals.transactionStatus.actions.viewInExplorer')}
        </ActionButton>
      )}
    </div>
  )
}

function Header({ sendCurrency, receiveCurrency, createdAt, isOfPerps }: Props) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const tickers = { sendTicker: sendCurrency?.ticker, receiveTicker: receiveCurrency?.ticker }
  const prefix = isOfPerps ? 'perpsTransactionStatus' : 'swap2.modals.transactionStatus'
  return (
    <div className="flex flex-col items-center gap-16 text-center">
      <div className="flex -space-x-8">
        {[sendCurrency, receiveCurrency].map((currency, index) =>
          currency ? (
            <CryptoCurrencyIcon key={index.toString()} currency={currency} size={48} />
          ) : (
            <Skeleton key={index.toString()} className="size-48 rounded-full" />
          ),
        )}
      </div>
      <div className="flex flex-col items-center gap-4">
        <DialogTitle className="heading-4-semi-bold">
          {sendCurrency && receiveCurrency ? (
            t(`${prefix}.title`, tickers)
          ) : (
            <Skeleton className="h-24 w-176" />
          )}
        </DialogTitle>
        {isOfPerps && sendCurrency && receiveCurrency && (
          <p className="body-1">{t(`${prefix}.currencies`, tickers)}</p>
        )}
        {createdAt ? (
          <time className="body-2 text-muted">{formatSwapDate(createdAt, locale)}</time>
        ) : (
          <Skeleton className="h-16 w-128" />
        )}
      </div>
    </div>
  )
}

const formatSwapDate = (timestamp: number, locale: string) =>
  new Date(timestamp).toLocaleString(locale, {
    month: 'long',
    day: 'numeric',
    year: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  })

const looks = {
  success: { icon: CheckmarkCircleFill, color: 'text-success' },
  error: { icon: DeleteCircleFill, color: 'text-error' },
  pending: { icon: Clock, color: 'text-muted' },
  unknown: { icon: Clock, color: 'text-muted' },
}

type LegProps = {
  side: 'send' | 'receive'
  status: SwapStatusValue
  /** Of the side to which a line leads. */
  nextStatus?: SwapStatusValue
  currency: CryptoOrTokenCurrency | undefined
  amount: string | undefined
  isLoading: boolean
}

function Leg({ side, status, nextStatus, currency, amount, isLoading }: LegProps) {
  const { t } = useTranslation()
  const { icon: Icon, color } = looks[toSwapDisplayStatus(status)]
  const isCancelled = side === 'receive' && status === 'refunded'
  const prefix = 'swap2.modals.transactionStatus'
  const title = `${side}${status === 'finished' ? 'Completed' : 'Pending'}`
  const ticker = currency?.ticker ?? ''
  return (
    <li className="flex gap-12">
      <div className={cn('flex flex-col items-center gap-4 pt-2', color)}>
        <Icon size={20} />
        {nextStatus && (
          <span
            className={cn('w-2 grow bg-current', looks[toSwapDisplayStatus(nextStatus)].color)}
          />
        )}
      </div>
      <div className={cn('flex min-w-0 grow flex-col gap-2', side === 'send' && 'pb-24')}>
        <div className="flex justify-between gap-12 body-2-semi-bold">
          {isLoading ? (
            <Skeleton className="h-20 w-128" />
          ) : (
            <span>{t(`${prefix}.sections.status.${title}`, { ticker })}</span>
          )}
          {amount ? <span className="text-end">{amount}</span> : <Skeleton className="h-20 w-64" />}
        </div>
        {isLoading ? (
          <Skeleton className="h-16 w-64" />
        ) : (
          <span className={cn('body-3', color)}>
            {t(`${prefix}.statusLabels.${isCancelled ? 'cancelled' : status}`)}
          </span>
        )}
      </div>
    </li>
  )
}

function Details({ feesAmount, receiveAccount, provider, swapId }: Props) {
  const { t } = useTranslation()
  const { mainUrl, displayName } = useSwapProvider(provider) ?? {}
  const providerName = (provider && getProviderName(provider)) || displayName
  return (
    <dl className="flex flex-col gap-12 body-2">
      <Detail label="networkFees">{feesAmount}</Detail>
      {receiveAccount && (
        <Detail label="receiveAccount">
          <ReceiveAccount account={receiveAccount} />
        </Detail>
      )}
      {provider && providerName && (
        <Detail label="provider">
          <ProviderIcon name={provider} size="XXS" alt="" />
          {mainUrl ? (
            <Link
              appearance="base"
              size="sm"
              isExternal
              aria-label={t('swap2.modals.transactionStatus.accessibility.provider', {
                provider: providerName,
              })}
              onClick={() => openURL(mainUrl, 'SwapTransactionStatus_Provider')}
            >
              {providerName}
            </Link>
          ) : (
            providerName
          )}
        </Detail>
      )}
      <Detail label="swapId">
        <CopySwapIdButton swapId={swapId} />
      </Detail>
    </dl>
  )
}

function Detail({ label, children }: { label: string; children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="flex justify-between gap-16">
      <dt className="text-muted">
        {t(`swap2.modals.transactionStatus.sections.details.${label}`)}
      </dt>
      <dd className="flex min-w-0 items-center gap-8 text-end wrap-anywhere">
        {children ?? <Skeleton className="h-20 w-64" />}
      </dd>
    </div>
  )
}

function ReceiveAccount({ account }: { account: Account }) {
  const name = useAccountName(account)
  return (
    <>
      <CryptoCurrencyIcon currency={account.currency} size={16} />
      {name}
    </>
  )
}
