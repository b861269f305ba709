import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { SelectInput, type SelectInputProps } from '../../older/select/select-input.tsx'
import { Ellipsis } from '../../older/text-pieces/ellipsis.tsx'
import { CryptoCurrencyIcon } from '../currency/crypto-currency-icon.tsx'

export type SelectCurrencyProps<Currency extends CryptoOrTokenCurrency> = Omit<
  SelectInputProps<Currency>,
  'options' | 'renderOption' | 'renderValue' | 'getOptionValue' | 'getOptionLabel'
> & {
  currencies: readonly Currency[]
  /** Tells apart those that share a name, in the list. */
  describe?: ((currency: Currency) => string) | undefined
}

export const SelectCurrency = <Currency extends CryptoOrTokenCurrency>({
  currencies,
  describe,
  ...select
}: SelectCurrencyProps<Currency>) => (
  <SelectInput
    {...select}
    options={currencies}
    getOptionValue={({ id }) => id}
    getOptionLabel={({ name, ticker }) => `${name} ${ticker}`}
    renderOption={({ data }) => renderCurrency({ data, note: describe?.(data) })}
    renderValue={renderCurrency}
  />
)

type Row = { data: CryptoOrTokenCurrency; note?: string | undefined }

const renderCurrency = ({ data, note }: Row) => (
  <Box horizontal alignItems="center" gap={8}>
    <CryptoCurrencyIcon currency={data} size={20} />
    <Ellipsis>{data.name}</Ellipsis>
    <Text color="neutral.c70">{data.ticker}</Text>
    {note && (
      <Box ml="auto" color="neutral.c70" fontSize={2} noShrink>
        {note}
      </Box>
    )}
  </Box>
)
