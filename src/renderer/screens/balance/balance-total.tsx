import type { ReactNode } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useDiscreetMode, useDisplayLocale } from '#design/host/host.ts'
import { AmountDisplay } from '#design/norva/amounts/amount-display.tsx'
import { Box, type BoxProps } from '#design/older/layout/box.tsx'
import { SkeletonBar } from '#design/older/text-pieces/placeholders.tsx'
import { PendingConfirmationIndicator } from './pending-confirmation-indicator.tsx'

type Props = Omit<BoxProps, 'children'> & {
  unit: Unit
  /** In the smallest unit. */
  totalBalance: number
  isAvailable: boolean
  /** An amount of coins is known also without a price. */
  showCryptoEvenIfNotAvailable?: boolean
  withTransactionsPendingConfirmationWarning?: boolean
  /** The one that the warning is about; all accounts by default. */
  account?: AccountLike
  dynamicSignificantDigits?: number
  children?: ReactNode
}

export function BalanceTotal(props: Props) {
  const { unit, totalBalance, isAvailable, showCryptoEvenIfNotAvailable, ...rest } = props
  const { withTransactionsPendingConfirmationWarning, account, ...others } = rest
  const { dynamicSignificantDigits, children, ...box } = others
  const locale = useDisplayLocale()
  const isDiscreet = useDiscreetMode()
  const isShown = isAvailable || showCryptoEvenIfNotAvailable
  return (
    <Box {...box}>
      <Box horizontal alignItems="center" gap={8}>
        {isShown ? (
          <AmountDisplay
            size="sm"
            value={totalBalance}
            hidden={isDiscreet}
            formatter={value =>
              formatCurrencyUnitFragment(unit, new BigNumber(value), {
                locale,
                showCode: true,
                dynamicSignificantDigits,
              })
            }
          />
        ) : (
          <SkeletonBar width={150} />
        )}
        {withTransactionsPendingConfirmationWarning && (
          <PendingConfirmationIndicator maybeAccount={account} />
        )}
      </Box>
      {isShown && children}
    </Box>
  )
}
