import { useMemo } from 'react'
import { styled } from 'styled-components'
import type { Currency } from '#core/currencies/currency.ts'
import { CryptoIcon } from '../../norva/media/crypto-icon.tsx'
import { IconCheckBadge } from '../../older/icons/desktop-icons.tsx'
import { ensureContrast, rgba } from '../../older/kit/theme/color-functions.ts'
import { useTheme } from '../../older/kit/theme/theme-providers.tsx'
import { Box } from '../../older/layout/box.tsx'
import { Spinner } from '../../older/motion/spinner.tsx'
import { roundCryptoIconSize } from './crypto-currency-icon.tsx'
import { ParentCryptoCurrencyIcon } from './parent-crypto-currency-icon.tsx'

export type CurrencyCircleIconProps = {
  currency: Currency
  /** In pixels. */
  size?: number | undefined
  showSpinner?: boolean | undefined
  showCheckmark?: boolean | undefined
  borderRadius?: number | string | undefined
}

/** The logo of a coin on a disc of its colour. A token stands without one. */
export function CurrencyCircleIcon(props: CurrencyCircleIconProps) {
  const { currency, size, showSpinner, showCheckmark, borderRadius = '50%' } = props
  const card = useTheme().colors.background.card
  const color = currency.type === 'CryptoCurrency' ? currency.color : undefined
  const tint = useMemo(() => color && ensureContrast(color, card), [color, card])
  if (currency.type !== 'CryptoCurrency' || !tint)
    return <ParentCryptoCurrencyIcon currency={currency} bigger />

  const edge = size || 40
  return (
    <Circle
      width={edge}
      height={edge}
      borderRadius={borderRadius}
      bg={rgba(tint, 0.15)}
      color={tint}
    >
      <CryptoIcon
        talisoId={currency.id}
        ticker={currency.ticker}
        size={roundCryptoIconSize(Math.round(0.6 * edge))}
      />
      {showCheckmark && (
        <Box>
          <IconCheckBadge size={22} />
        </Box>
      )}
      {showSpinner && (
        <SpinnerDisc>
          <Spinner size={14} color="neutral.c70" />
        </SpinnerDisc>
      )}
    </Circle>
  )
}

const Circle = styled(Box)`
  position: relative;
  flex-shrink: 0;
  align-items: center;
  justify-content: center;

  > :nth-child(2) {
    position: absolute;
    top: -6px;
    right: -6px;
  }
`

const SpinnerDisc = styled.div`
  display: flex;
  align-items: center;
  justify-content: center;
  width: 24px;
  height: 24px;
  padding: 2px;
  border: 2px solid ${({ theme }) => theme.colors.background.card};
  border-radius: 50%;
  background: ${({ theme }) => theme.colors.background.card};
`
