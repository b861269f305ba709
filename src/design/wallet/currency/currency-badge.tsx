import type { Currency } from '#core/currencies/currency.ts'
import { Box } from '../../older/layout/box.tsx'
import { CurrencyCircleIcon } from './currency-circle-icon.tsx'

/** Icon, ticker and name. */
export const CurrencyBadge = ({ currency }: { currency: Currency }) => (
  <Box id="currency-badge" horizontal alignItems="center" flow={3} flex="1">
    <CurrencyCircleIcon size={40} currency={currency} />
    <Box ml={2} maxWidth="fit-content" ff="Inter|SemiBold">
      <Box fontSize={2} color="neutral.c70" letterSpacing="1px">
        {currency.ticker}
      </Box>
      <Box fontSize={4} color="neutral.c100">
        {currency.name}
      </Box>
    </Box>
  </Box>
)
