import { useLocation } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { isCurrencyTradeable } from '#design/host/host.ts'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

/** For those who cannot pay the higher fee. */
export function EditTransactionBuyButton({ account }: { account: Account }) {
  const { t } = useTranslation()
  const { pathname: returnTo } = useLocation()
  const { id, ticker } = account.currency
  const state = { currency: id, account: account.id, mode: 'buy', returnTo }
  const openExchange = useWayTo('/exchange', state)
  if (!openExchange || !isCurrencyTradeable('BUY', account.currency)) return null

  function buy() {
    setCurrentRouteName('send flow')
    openExchange?.()
  }
  return (
    <StepButton isSecondary onClick={buy}>
      {t('buy.buyCTA', { currencyTicker: ticker })}
    </StepButton>
  )
}
