import { useState } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { type AmountFormat, formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { PnLResult } from '#core/portfolio/profit-and-loss.ts'
import { getPriceDigits } from '#renderer/screens/balance/price/price-digits.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { type BuildPnlCards, buildPnlCard, type PnlCardRecord } from './pnl-cards.ts'
import type { PnlDetail } from './pnl-detail-dialog.tsx'

type Namespace = 'pnl.portfolio' | 'pnl.asset'

/** Stands beside the total return, with a tooltip that explains it. */
type SecondaryCard = { id: string; titleKey: string; tooltipKey: string; value: BigNumber }

type PnlInput = {
  namespace: Namespace
  pnlData: PnLResult | undefined
  accountsCount: number
} & ({ buildCards: BuildPnlCards } | { secondaryCard: SecondaryCard })

const zero = new BigNumber(0)
const nothing: PnLResult = {
  unrealisedPnL: zero,
  realisedPnL: zero,
  totalPnL: zero,
  costBasis: zero,
  lifetimeCost: zero,
}

export function usePnlViewModel({ namespace, pnlData, accountsCount, ...cards }: PnlInput) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const write = useFiatWriter()
  const pnl = pnlData ?? nothing
  const onOpen = () => setOpen(true)

  function buildAssetCards(secondaryCard: SecondaryCard): PnlCardRecord[] {
    const { id, titleKey, tooltipKey, value } = secondaryCard
    return [
      buildPnlCard({
        id: 'totalReturn',
        titleKey: `${namespace}.cards.totalReturn`,
        value: pnl.totalPnL,
        formatFiat: write.amount,
        t,
        onClick: onOpen,
      }),
      {
        id,
        title: t(titleKey),
        value: write.price(value),
        trend: 'neutral',
        type: 'info',
        tooltipContent: t(tooltipKey),
      },
    ]
  }

  return {
    // Coins that never had a price have neither gained nor lost anything.
    shouldDisplayPnl: accountsCount > 0 && pnl.lifetimeCost.isGreaterThan(0),
    items:
      'buildCards' in cards
        ? cards.buildCards({ ...pnl, formatFiat: write.amount, t })
        : buildAssetCards(cards.secondaryCard),
    dialog: { isOpen, onOpenChange: setOpen, onOpen },
    detail: describePnl(pnl, { namespace, t, formatFiat: write.amount }),
  }
}

type Writing = {
  namespace: Namespace
  t(key: string): string
  formatFiat(value: BigNumber): string
}

/** Each gain is measured against what the coins behind it had cost, if that is more than a cent. */
function describePnl(pnl: PnLResult, { namespace, t, formatFiat }: Writing): PnlDetail {
  const { unrealisedPnL, realisedPnL, totalPnL, costBasis, lifetimeCost } = pnl
  const rows: [id: string, value: BigNumber, cost?: BigNumber][] = [
    ['invested', costBasis],
    ['unrealisedReturn', unrealisedPnL, costBasis],
    ['realisedReturn', realisedPnL, lifetimeCost.minus(costBasis)],
    ['totalReturn', totalPnL, lifetimeCost],
  ]
  const text = (key: string) => t(`${namespace}.detail.${key}`)
  return {
    title: text('title'),
    description: text('description'),
    items: rows.map(([id, value, cost]) => {
      const percentage = cost?.isGreaterThan(1) ? value.div(cost).times(100).toNumber() : undefined
      return {
        title: text(`${id}.title`),
        description: text(`${id}.description`),
        // The arrow of the percentage says whether it is a gain.
        value: formatFiat(percentage === undefined ? value : value.abs()),
        percentage,
      }
    }),
    disclaimer: text('disclaimer'),
  }
}

function useFiatWriter() {
  const unit = useAppSelector(counterValueCurrencySelector).units[0]
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  const write = (value: BigNumber, format?: AmountFormat) =>
    formatCurrencyUnit(unit, value, { locale, discreet, showCode: true, ...format })
  return {
    amount: (value: BigNumber) => write(value),
    price: (value: BigNumber) => write(value, getPriceDigits(unit, value)),
  }
}
