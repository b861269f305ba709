import { useId, useState } from 'react'
import { getGasLimit } from '#coins/evm/transaction/transaction-fees.ts'
import { DEFAULT_GAS_LIMIT } from '#coins/evm/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { InputField } from '#design/older/form/input-field.tsx'
import { usePastedFigure } from '#design/older/form/use-pasted-figure.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import type { FeeFieldProps } from './evm-fee-fields.tsx'

type Props = FeeFieldProps & { isFixed?: boolean | undefined }

/** How much gas the transaction may use. It can be typed once the user asks for it. */
export function GasLimitField({ transaction, status, change, isFixed = false }: Props) {
  const { t } = useTranslation()
  const id = useId()
  const [isEditing, setEditing] = useState(false)
  const paste = usePastedFigure({ code: '', magnitude: 0 })
  const gasLimit = getGasLimit(transaction).toFixed()
  return (
    <Box horizontal alignItems="center" gap={12} minHeight={40}>
      <Label htmlFor={id}>{t('send.steps.details.ethereumGasLimit')}:</Label>
      {isEditing ? (
        <Box grow>
          <InputField
            id={id}
            autoFocus
            inputMode="numeric"
            value={gasLimit}
            {...paste.handlers}
            error={paste.refusal ?? status.errors.gasLimit}
            warning={status.warnings.gasLimit}
            onChange={({ target }) => change({ customGasLimit: readGasLimit(target.value) })}
          />
        </Box>
      ) : (
        <>
          <Text fontSize={4} color="neutral.c100">
            {gasLimit}
          </Text>
          {!isFixed && (
            <Button small outline onClick={() => setEditing(true)}>
              {t('send.steps.details.edit')}
            </Button>
          )}
        </>
      )}
    </Box>
  )
}

/** It is read after each key, so "65," is on its way to 65,000. */
function readGasLimit(typed: string): BigNumber {
  const value = new BigNumber(typed.replaceAll(/[\s.,'’]/g, '') || 0)
  return value.isFinite() && value.gte(0) ? value.integerValue() : new BigNumber(DEFAULT_GAS_LIMIT)
}
