import { type ReactNode, useId } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { SelectInput } from '#design/older/select/select-input.tsx'
import { Ellipsis } from '#design/older/text-pieces/ellipsis.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { FirstLetterIcon } from '#design/wallet/validator-row/validator-icon.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

/** Something that the account has staked. */
export type PositionChoice = {
  id: string
  name: string
  icon?: ReactNode
  /** What can still be taken, in the smallest unit. */
  amount: BigNumber
  /** Of the amount, where it is not the account's. */
  unit?: Unit
  disabled?: boolean | undefined
}

export type PositionSelectProps = {
  account: Account
  label: ReactNode
  positions: readonly PositionChoice[]
  /** An id. */
  chosen: string | undefined
  onChoose(position: PositionChoice): void
  testId?: string | undefined
}

export function PositionSelect(props: PositionSelectProps) {
  const { account, label, positions, chosen, onChoose } = props
  const { t } = useTranslation()
  const id = useId()
  const unit = useAccountUnit(account)
  const current = positions.find(position => position.id === chosen)

  const draw = ({ data }: { data: PositionChoice }) => (
    <Box horizontal alignItems="center" gap={8}>
      {data.icon ?? <FirstLetterIcon label={data.name} />}
      <Ellipsis>{data.name}</Ellipsis>
      <FormattedAmount
        val={data.amount}
        unit={data.unit ?? unit}
        showCode
        color="neutral.c70"
        ml="auto"
      />
    </Box>
  )
  return (
    <Box gap={4} data-testid={props.testId}>
      <Label htmlFor={id}>{label}</Label>
      <SelectInput<PositionChoice>
        inputId={id}
        options={positions}
        value={current ?? null}
        getOptionValue={({ id }) => id}
        getOptionLabel={({ name }) => name}
        isOptionDisabled={({ disabled = false }) => disabled}
        isDisabled={current !== undefined && positions.length === 1}
        renderOption={draw}
        renderValue={draw}
        placeholder={t('staking.selectValidator')}
        noOptionsMessage={({ inputValue }) =>
          inputValue
            ? t('common.selectValidatorNoOption', { accountName: inputValue })
            : t('common.selectNoResults')
        }
        onChange={position => position && onChoose(position)}
      />
    </Box>
  )
}
