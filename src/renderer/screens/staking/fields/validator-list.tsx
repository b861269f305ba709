import { type ReactNode, useMemo } from 'react'
import type { Account } from '#core/model/account.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ScrollLoadingList } from '#design/wallet/validator-list/scroll-loading-list.tsx'
import {
  FirstLetterIcon,
  ValidatorIconContainer,
} from '#design/wallet/validator-row/validator-icon.tsx'
import { ValidatorRow } from '#design/wallet/validator-row/validator-row.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { findValidatorPage, openPage } from '../positions/open-validator-page.ts'
import { isAt, type ValidatorChoice } from './order-validators.ts'

type Props = {
  account: Account
  validators: readonly ValidatorChoice[]
  /** Addresses. */
  chosen: readonly string[]
  onChoose(validator: ValidatorChoice): void
  stakeLabel: string
  /** In pixels. */
  maxHeight: number
  /** In place of an empty list. */
  placeholder: ReactNode
  onEnd?: (() => void) | undefined
}

export function ValidatorList(props: Props) {
  const { account, validators, chosen, onChoose, stakeLabel, maxHeight, placeholder, onEnd } = props
  const unit = useAccountUnit(account)
  const byAddress = new Map(validators.map(validator => [validator.address, validator]))
  // Another array would bring the list back to its top, and callers may make one each time.
  const key = JSON.stringify([...byAddress.keys()])
  const addresses = useMemo(() => JSON.parse(key) as string[], [key])

  function drawRow(validator: ValidatorChoice) {
    const { address, name = address, icon, note, stake, disabled } = validator
    const page = validator.url ?? findValidatorPage(account, address)
    const isChosen = chosen.some(one => isAt(validator, one))
    return (
      <ValidatorRow
        key={address}
        validator={validator}
        icon={
          icon ?? (
            <ValidatorIconContainer>
              <FirstLetterIcon label={name} />
            </ValidatorIconContainer>
          )
        }
        title={name}
        subtitle={note}
        sideInfo={
          stake && (
            <>
              <FormattedAmount val={stake} unit={unit} showCode ff="Inter|SemiBold" fontSize={3} />
              <Text fontSize={2} color="neutral.c70" textAlign="right">
                {stakeLabel}
              </Text>
            </>
          )
        }
        unit={unit}
        value={isChosen ? 1 : undefined}
        aria-current={isChosen}
        aria-disabled={disabled}
        disableHover={disabled}
        style={disabled ? { opacity: 0.5, cursor: 'default' } : undefined}
        onClick={disabled ? undefined : onChoose}
        onExternalLink={page ? () => openPage(page) : undefined}
      />
    )
  }

  return (
    <div data-testid="validator-list" style={{ display: 'flex', maxHeight }}>
      <ScrollLoadingList
        data={addresses}
        style={{ flex: 1, minWidth: 0, marginBottom: 0, paddingLeft: 0 }}
        renderItem={address => {
          const validator = byAddress.get(address)
          return validator && drawRow(validator)
        }}
        noResultPlaceholder={placeholder}
        onEnd={onEnd}
      />
    </div>
  )
}
