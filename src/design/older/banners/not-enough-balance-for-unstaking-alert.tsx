import type { ReactNode } from 'react'
import { Trans } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import {
  openModal,
  useAccountUnit,
  useDiscreetMode,
  useDisplayLocale,
  useRampCatalogCurrencies,
  useSwapCurrencyIds,
} from '../../host/host.ts'
import { UiAlert } from '../kit/elements/ui-alert.tsx'
import { UiLink } from '../kit/elements/ui-link.tsx'
import { UiText } from '../kit/elements/ui-text.ts'
import { buildSwapDefaultParams, swapEventProperties } from './swap-route.ts'

export type NotEnoughBalanceForUnstakingAlertProps = {
  account: Account
  /** Closes the modal of the flow. */
  onClose(): void
  /** The analytics page of the flow. */
  page?: string | undefined
}

/** Says that the balance cannot pay for unstaking, and how to get more of the coin. */
export function NotEnoughBalanceForUnstakingAlert(props: NotEnoughBalanceForUnstakingAlertProps) {
  const { account } = props
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const locale = useDisplayLocale()
  const discreet = useDiscreetMode()
  const ways = useWaysToGetMore(props)
  const assetName = unit.code
  const labels = ways.map(({ name }, index) => [
    `cta${index + 1}Label`,
    t(`errors.NotEnoughBalanceForUnstaking.ctas.${name}`),
  ])
  const links = ways.map(({ name, go }, index) => [
    `cta${index + 1}`,
    <UiLink key={name} alwaysUnderline onClick={go} textProps={inherited} />,
  ])
  return (
    <UiAlert
      type="error"
      containerProps={{ padding: 12 }}
      renderContent={() => (
        <>
          <Line>
            {t('errors.NotEnoughBalanceForUnstaking.message', {
              currentBalance: formatCurrencyUnit(unit, account.spendableBalance, {
                showCode: true,
                locale,
                discreet,
              }),
              assetName,
            })}
          </Line>
          <Line>
            <Trans
              i18nKey={`errors.NotEnoughBalanceForUnstaking.${sentences[ways.length]}`}
              values={{ assetName, ...Object.fromEntries(labels) }}
              components={Object.fromEntries(links)}
            />
          </Line>
        </>
      )}
    />
  )
}

const sentences: Record<number, string> = { 1: 'oneCta', 2: 'twoCtas', 3: 'threeCtas' }

const inherited = { fontSize: 'inherit', lineHeight: 'inherit' }

const Line = ({ children }: { children: ReactNode }) => (
  <UiText variant="paragraphLineHeight" fontWeight="semiBold" fontSize={13}>
    {children}
  </UiText>
)

type Way = { name: 'buy' | 'swap' | 'deposit'; go(): void }

function useWaysToGetMore(props: NotEnoughBalanceForUnstakingAlertProps): Way[] {
  const { account, onClose, page = 'UndelegateFlowModal' } = props
  const { currency } = account
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const isBuyable = useRampCatalogCurrencies().isCurrencyAvailable(currency.id, 'onRamp')
  const isSwappable = useSwapCurrencyIds().data.includes(currency.id)

  const report = (button: string, more = {}) =>
    track('button_clicked2', {
      button,
      currency: currency.ticker,
      currencyName: currency.name,
      page,
      ...more,
    })

  function buy() {
    report('buy')
    const state = { currency: currency.id, account: account.id, mode: 'buy', returnTo: pathname }
    navigate('/exchange', { state })
    onClose()
  }
  function swap() {
    report('swap', swapEventProperties)
    const state = buildSwapDefaultParams({ defaultCurrency: currency, fromPath: pathname, account })
    navigate('/swap', { state })
    onClose()
  }
  function deposit() {
    onClose()
    report('receive')
    openModal('MODAL_RECEIVE', { account, sourcePage: page })
  }

  return [
    ...(isBuyable ? [{ name: 'buy', go: buy } as const] : []),
    ...(isSwappable ? [{ name: 'swap', go: swap } as const] : []),
    { name: 'deposit', go: deposit },
  ]
}
