import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { StepSlider } from '#design/older/select/step-slider.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import type { FeeFieldProps } from './evm-fee-fields.tsx'
import {
  findRangeIndex,
  getRangeValue,
  inferDynamicRange,
  isWithin,
} from './infer-dynamic-range.ts'
import { usePriceWriter } from './price-fields.tsx'

/** The one price of older transactions, between the network's slowest and fastest. */
export function GasPriceField(props: FeeFieldProps) {
  const { transaction, status, change } = props
  const { t } = useTranslation()
  const write = usePriceWriter(props)
  const { slow, medium, fast } = transaction.gasOptions
  const price = transaction.gasPrice ?? medium.gasPrice
  if (!price) return null

  const range =
    slow.gasPrice && fast.gasPrice && medium.gasPrice
      ? inferDynamicRange(medium.gasPrice, { minValue: slow.gasPrice, maxValue: fast.gasPrice })
      : undefined
  const index = range && findRangeIndex(range, price)
  const label = t('send.steps.details.ethereumGasPrice')
  const error = status.errors.gasPrice
  return (
    <Box flow={1}>
      <Box horizontal justifyContent="space-between">
        <Label as="span">{label}</Label>
        <Text fontSize={4} color="neutral.c100" data-testid="gas-price">
          {write(
            range && index !== undefined && isWithin(range, price)
              ? getRangeValue(range, index)
              : price,
          )}
        </Text>
      </Box>
      {/* Where all speeds cost the same there is nothing to choose. */}
      {range && index !== undefined && (
        <>
          <StepSlider
            aria-label={label}
            steps={range.steps}
            value={index}
            error={error}
            onChange={chosen =>
              change({
                gasPrice: getRangeValue(range, chosen).integerValue(BigNumber.ROUND_CEIL),
                feesStrategy: 'custom',
              })
            }
          />
          <Box horizontal justifyContent="space-between">
            <Text fontSize={2} color="neutral.c70">
              {t('fees.slow')}
            </Text>
            <Text fontSize={2} color="neutral.c70">
              {t('fees.fast')}
            </Text>
          </Box>
        </>
      )}
      {error && (
        <Text fontSize={3} color="alertRed" role="alert">
          <LocalizedErrorText error={error} />
        </Text>
      )}
    </Box>
  )
}
