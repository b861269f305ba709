import { styled } from 'styled-components'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Tooltip } from '../../older/tooltip/tooltip.tsx'
import { CryptoCurrencyIcon } from './crypto-currency-icon.tsx'

export type ParentCryptoCurrencyIconProps = {
  currency: Currency
  /** Says on which network a token lives. */
  withTooltip?: boolean | undefined
  bigger?: boolean | undefined
}

export function ParentCryptoCurrencyIcon(props: ParentCryptoCurrencyIconProps) {
  const { currency, withTooltip, bigger } = props
  if (currency.type === 'FiatCurrency') return null
  const icon = (
    <Row>
      <CryptoCurrencyIcon currency={currency} size={bigger ? 28 : 22} />
    </Row>
  )
  if (!withTooltip || currency.type !== 'TokenCurrency') return icon
  return <Tooltip content={<NetworkHint id={currency.parentCurrencyId} />}>{icon}</Tooltip>
}

function NetworkHint({ id }: { id: string }) {
  const { t } = useTranslation()
  return (
    <Hint>
      <Faint>{t('tokensList.tooltip')}</Faint>
      {getCryptoCurrencyById(id).name}
    </Hint>
  )
}

const Row = styled.div`
  position: relative;
  display: flex;
  align-items: center;
  max-height: 25px;
  font-size: 12px;
  line-height: 18px;
`

const Hint = styled.div`
  display: flex;
  flex-direction: column;
  max-width: 150px;
`

const Faint = styled.span`
  opacity: 0.5;
`
