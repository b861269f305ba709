import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { useEarnMenuLabel } from '#renderer/shell/stake-programs/use-earn-menu-label.ts'
import type { MarketCoin } from './use-market-coin-view-model.ts'

/** What the user can do with the coin; nothing while nothing is on offer. */
export function MarketCoinTrade({ coin }: { coin: MarketCoin }) {
  const { t } = useTranslation()
  const earnLabel = useEarnMenuLabel()
  const actions = [
    { label: t('accounts.contextMenu.buy'), run: coin.onBuy, isOffered: coin.availableOnBuy },
    { label: t('accounts.contextMenu.sell'), run: coin.onSell, isOffered: coin.availableOnSell },
    { label: t('accounts.contextMenu.swap'), run: coin.onSwap, isOffered: coin.availableOnSwap },
    { label: earnLabel, run: coin.onStake, isOffered: coin.availableOnStake },
  ]
  return actions.map(
    ({ label, run, isOffered }) =>
      isOffered && (
        <ActionButton key={label} size="sm" appearance="gray" onClick={() => void run()}>
          {label}
        </ActionButton>
      ),
  )
}
