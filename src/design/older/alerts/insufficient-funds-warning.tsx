import { useLocation, useNavigate } from 'react-router'
import { styled } from 'styled-components'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import type { AccountLike } from '#core/model/account.ts'
import { isCurrencyTradeable } from '../../host/host.ts'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import { LocalizedErrorText } from '../form/localized-error-text.tsx'
import { focusOutline } from '../kit/elements/focus-outline.ts'
import { Alert } from './alert.tsx'

export type InsufficientFundsWarningProps = {
  account: AccountLike
  /** Closes the modal around it. */
  handleRequestClose(): void
  gasPriceError?: Error | null | undefined
  /** The analytics page from which the user goes to buy. */
  trackingSource: string
}

/** Says that the account cannot pay the network fee. A click leads to buying, where that is offered. */
export function InsufficientFundsWarning(props: InsufficientFundsWarningProps) {
  const { account, handleRequestClose, gasPriceError, trackingSource } = props
  const navigate = useNavigate()
  const { pathname } = useLocation()
  if (!gasPriceError) return null

  const currency = getAccountCurrency(account)
  const isBuyable = isCurrencyTradeable('BUY', currency)

  function buy() {
    handleRequestClose()
    setCurrentRouteName(trackingSource)
    navigate('/exchange', {
      state: { currency: currency.id, account: account.id, mode: 'buy', returnTo: pathname },
    })
  }

  return (
    <Container {...(isBuyable && getClickableProps({ onClick: buy }))}>
      <Alert type="warning" grow>
        {/* A link inside a button would do both. */}
        <LocalizedErrorText error={gasPriceError} noLink={isBuyable} />
      </Alert>
    </Container>
  )
}

const Container = styled.div`
  display: flex;
  border-radius: ${({ theme }) => theme.radii[1]}px;

  &[role="button"] {
    cursor: pointer;
  }

  ${focusOutline}
`
