import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { swapEventProperties } from '#design/components/banners/swap-route.ts'
import { Button } from '#design/components/buttons/button.tsx'
import { TrackedButton } from '#design/components/buttons/tracked-button.tsx'
import { Box } from '#design/components/layout/box.tsx'
import { Text } from '#design/components/layout/text.tsx'
import { getAvailableAccountsById } from '#exchange/available-accounts.ts'
import { hasScreen } from '../../../shell/root/route-table.ts'
import { accountsSelector } from '../../../shell/store/accounts/account-selectors.ts'
import { useAppStore } from '../../../shell/store/use-store.ts'
import { BalanceDiff } from './balance-diff.tsx'
import { BalanceTotal } from './balance-total.tsx'
import { TimeRangePills, TimeRangeSelect } from './time-range.tsx'

type Props = {
  /** In the smallest unit. */
  totalBalance: number
  valueChange: ValueChange
  isAvailable: boolean
  unit: Unit
  /** The countervalue currency, if it is one that can be swapped. */
  counterValueId?: string | undefined
}

const WIDEST_WITH_SELECT = 500
const PAGE_NAME = 'Page Portfolio'

/** What everything is worth, how that has changed, and the range of the chart below. */
export function BalanceSummaryHeader(props: Props) {
  const { totalBalance, valueChange, isAvailable, unit, counterValueId } = props
  const { t } = useTranslation()
  const card = useRef<HTMLDivElement>(null)
  const width = useMeasuredWidth(card)
  const isTradeOffered = !useFeature('portfolioExchangeBanner').enabled
  return (
    <Box ref={card} gap={16}>
      <Box horizontal alignItems="center" justifyContent="space-between">
        <Text fontSize={5} fontWeight="medium" color="neutral.c80">
          {t('dashboard.header')}
        </Text>
        {width > WIDEST_WITH_SELECT ? <TimeRangePills /> : <TimeRangeSelect />}
      </Box>
      <Box horizontal alignItems="center" justifyContent="space-between" gap={12}>
        <BalanceTotal
          withTransactionsPendingConfirmationWarning
          unit={unit}
          totalBalance={totalBalance}
          isAvailable={isAvailable}
        />
        {isTradeOffered && <TradeButtons counterValueId={counterValueId} />}
      </Box>
      <BalanceDiff valueChange={valueChange} unit={unit} isAvailable={isAvailable} />
    </Box>
  )
}

function useMeasuredWidth(element: RefObject<HTMLElement | null>): number {
  const [width, setWidth] = useState(0)
  useLayoutEffect(() => {
    const measure = () => setWidth(element.current?.offsetWidth ?? 0)
    measure()
    window.addEventListener('resize', measure)
    return () => window.removeEventListener('resize', measure)
  }, [element])
  return width
}

function TradeButtons({ counterValueId }: Pick<Props, 'counterValueId'>) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { getState } = useAppStore()

  function open(path: string, state: object) {
    setCurrentRouteName(PAGE_NAME)
    void navigate(path, { state })
  }

  function swap() {
    const accounts = counterValueId
      ? getAvailableAccountsById(counterValueId, accountsSelector(getState()))
      : []
    const [account] = accounts
    open('/swap', {
      from: pathname,
      defaultAmountFrom: '0',
      defaultAccountId: account?.id,
      defaultParentAccountId: account?.type === 'TokenAccount' ? account.parentId : undefined,
    })
  }

  return (
    <Box horizontal gap={8}>
      {hasScreen('/exchange') && (
        <Button
          variant="color"
          onClick={() => open('/exchange', { mode: 'buy', returnTo: pathname })}
        >
          {t('accounts.contextMenu.buy')}
        </Button>
      )}
      {hasScreen('/swap') && (
        <TrackedButton
          variant="color"
          event="button_clicked2"
          eventProperties={{ button: 'swap', page: PAGE_NAME, ...swapEventProperties }}
          onClick={swap}
        >
          {t('accounts.contextMenu.swap')}
        </TrackedButton>
      )}
    </Box>
  )
}
