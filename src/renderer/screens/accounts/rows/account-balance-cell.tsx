import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Ellipsis } from '#design/older/text-pieces/ellipsis.tsx'

type Props = { unit: Unit; balance: BigNumber; disableRounding?: boolean | undefined }

export const AccountBalanceCell = ({ unit, balance, disableRounding }: Props) => (
  <Box width="30%" pr={2}>
    <Ellipsis>
      <FormattedAmount
        showCode
        fontSize={4}
        val={balance}
        unit={unit}
        disableRounding={disableRounding}
      />
    </Ellipsis>
  </Box>
)
