import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { swapEventProperties } from '#design/older/banners/swap-route.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { TrackedButton } from '#design/older/buttons/tracked-button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { BalanceDiff } from './balance-diff.tsx'
import { BalanceTotal } from './balance-total.tsx'
import { TimeRangePills, TimeRangeSelect } from './time-range.tsx'

type Props = {
  /** In the smallest unit. */
  totalBalance: number
  valueChange: ValueChange
  isAvailable: boolean
  unit: Unit
}

const WIDEST_WITH_SELECT = 500
const PAGE_NAME = 'Page Portfolio'

/** What everything is worth, how that has changed, and the range of the chart below. */
export function BalanceSummaryHeader(props: Props) {
  const { totalBalance, valueChange, isAvailable, unit } = props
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
        {isTradeOffered && <TradeButtons />}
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

function TradeButtons() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const buy = useWayTo('/exchange', { mode: 'buy', returnTo: pathname })
  const swap = useWayTo('/swap', { from: pathname, defaultAmountFrom: '0' })
  const leaveBy = (way: () => void) => () => {
    setCurrentRouteName(PAGE_NAME)
    way()
  }
  return (
    <Box horizontal gap={8}>
      {buy && (
        <Button variant="color" onClick={leaveBy(buy)}>
          {t('accounts.contextMenu.buy')}
        </Button>
      )}
      {swap && (
        <TrackedButton
          big
          variant="color"
          event="button_clicked2"
          eventProperties={{ button: 'swap', page: PAGE_NAME, ...swapEventProperties }}
          onClick={leaveBy(swap)}
        >
          {t('accounts.contextMenu.swap')}
        </TrackedButton>
      )}
    </Box>
  )
}
