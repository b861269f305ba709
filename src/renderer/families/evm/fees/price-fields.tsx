import { type ReactNode, useId } from 'react'
import { GAS_SPEEDS } from '#coins/evm/transaction.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { track } from '#core/analytics/track.ts'
import type { CryptoCurrency, Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { CurrencyAmountInput } from '#design/older/form/currency-amount-input.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import type { FeeFieldProps } from './evm-fee-fields.tsx'

/** Prices of gas are written in the second unit, such as gwei. */
const getPriceUnit = ({ units }: CryptoCurrency): Unit => (units[1] ?? units[0]) as Unit

/** What the network's block producers get. */
export function PriorityFeeField(props: FeeFieldProps) {
  const { transaction, status, change } = props
  const { t } = useTranslation()
  const write = usePriceWriter(props)
  const [slow, , fast] = GAS_SPEEDS.map(speed => transaction.gasOptions[speed].maxPriorityFeePerGas)
  return (
    <PriceField
      {...props}
      name="ethereumPriorityFee"
      value={transaction.maxPriorityFeePerGas}
      error={status.errors.maxPriorityFee}
      warning={status.warnings.maxPriorityFee}
      onChange={maxPriorityFeePerGas => change({ maxPriorityFeePerGas, feesStrategy: 'custom' })}
    >
      {slow &&
        fast &&
        `${t('send.steps.details.suggested')}: ${write(slow, false)} – ${write(fast)}`}
    </PriceField>
  )
}

/** The most that a unit of gas may cost; what it really costs is often less. */
export function MaxFeeField(props: FeeFieldProps) {
  const { transaction, status, change } = props
  const { t } = useTranslation()
  const write = usePriceWriter(props)
  const { nextBaseFee } = transaction.gasOptions.medium
  return (
    <PriceField
      {...props}
      name="ethereumMaxFee"
      value={transaction.maxFeePerGas}
      error={status.errors.maxFee}
      warning={status.warnings.maxFee}
      onChange={maxFeePerGas => change({ maxFeePerGas, feesStrategy: 'custom' })}
    >
      {nextBaseFee && `${t('send.steps.details.nextBlock')}: ${write(nextBaseFee)}`}
    </PriceField>
  )
}

type PriceFieldProps = Pick<FeeFieldProps, 'account'> & {
  /** Of its label. */
  name: string
  value: BigNumber | undefined
  error: Error | undefined
  warning: Error | undefined
  onChange(price: BigNumber): void
  /** What the network suggests. */
  children: ReactNode
}

function PriceField({ account, name, children, ...input }: PriceFieldProps) {
  const { t } = useTranslation()
  const id = useId()
  const unit = getPriceUnit(account.currency)
  const helpUrl = getPageUrl('feesEIP1559MoreInfo')
  const label = t(`send.steps.details.${name}`)

  function openHelp(url: string) {
    openURL(url)
    void track('Send Flow EIP1559 Fees Help Requested')
  }

  return (
    <Box flow={1}>
      {helpUrl ? (
        <LabelWithExternalIcon label={label} onClick={() => openHelp(helpUrl)} />
      ) : (
        <Label htmlFor={id}>{label}</Label>
      )}
      <CurrencyAmountInput {...input} id={id} aria-label={label} unit={unit} allowZero />
      <Text fontSize={3} color="neutral.c70">
        {children}
      </Text>
    </Box>
  )
}

export function usePriceWriter({ account: { currency } }: Pick<FeeFieldProps, 'account'>) {
  const locale = useDisplayLocale()
  return (price: BigNumber, showCode = true) =>
    formatCurrencyUnit(getPriceUnit(currency), price, { showCode, disableRounding: true, locale })
}
