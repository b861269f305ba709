import type { BigNumber } from '#core/amounts/big-number.ts'
import { type PnLResult, pnlDirection } from '#core/portfolio/profit-and-loss.ts'

export type PnlCardRecord = {
  id: string
  title: string
  value: string
  /** Says whether it is a gain: the value has no sign. */
  trend: ReturnType<typeof pnlDirection>
} & (
  | { type: 'interactive'; onClick(): void }
  | { type: 'display' }
  /** Explained by a tooltip. */
  | { type: 'info'; tooltipContent: string; onTooltipOpenChange?(isOpen: boolean): void }
)

type Texts = {
  formatFiat(value: BigNumber): string
  t(key: string): string
}

type CardInput = Texts & {
  id: string
  titleKey: string
  value: BigNumber
  onClick?: (() => void) | undefined
}

export function buildPnlCard({ id, titleKey, value, onClick, ...texts }: CardInput): PnlCardRecord {
  return {
    id,
    title: texts.t(titleKey),
    value: texts.formatFiat(value.abs()),
    trend: pnlDirection(value),
    ...(onClick ? { type: 'interactive', onClick } : { type: 'display' }),
  }
}

export type BuildPnlCards = (
  input: Texts & Pick<PnLResult, 'unrealisedPnL' | 'realisedPnL' | 'totalPnL'>,
) => PnlCardRecord[]

/** For `usePnlViewModel`, of everything that the user holds. */
export const buildPortfolioPnlCards: BuildPnlCards = ({
  unrealisedPnL,
  realisedPnL,
  totalPnL,
  ...texts
}) =>
  Object.entries({
    unrealisedReturn: unrealisedPnL,
    realisedReturn: realisedPnL,
    totalReturn: totalPnL,
  }).map(([id, value]) =>
    buildPnlCard({ id, titleKey: `pnl.portfolio.cards.${id}`, value, ...texts }),
  )
