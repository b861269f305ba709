import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { SelectInput, type SelectInputProps } from '../../older/select/select-input.tsx'
import { Ellipsis } from '../../older/text-pieces/ellipsis.tsx'
import { CryptoCurrencyIcon } from '../currency/crypto-currency-icon.tsx'

export type SelectCurrencyProps<Currency extends CryptoOrTokenCurrency> = Omit<
  SelectInputProps<Currency>,
  'options' | 'renderOption' | 'renderValue' | 'getOptionValue' | 'getOptionLabel'
> & { currencies: readonly Currency[] }

export const SelectCurrency = <Currency extends CryptoOrTokenCurrency>({
  currencies,
  ...select
}: SelectCurrencyProps<Currency>) => (
  <SelectInput
    {...select}
    options={currencies}
    getOptionValue={({ id }) => id}
    getOptionLabel={({ name, ticker }) => `${name} ${ticker}`}
    renderOption={renderCurrency}
    renderValue={renderCurrency}
  />
)

const renderCurrency = ({ data }: { data: CryptoOrTokenCurrency }) => (
  <Box horizontal alignItems="center" gap={8}>
    <CryptoCurrencyIcon currency={data} size={20} />
    <Ellipsis>{data.name}</Ellipsis>
    <Text color="neutral.c70">{data.ticker}</Text>
  </Box>
)
