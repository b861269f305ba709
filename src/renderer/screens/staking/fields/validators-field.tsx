import { type ReactNode, useMemo, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import {
  ValidatorNoResultPlaceholder,
  ValidatorSearchInput,
} from '#design/wallet/validator-list/validator-search.tsx'
import { ListProblem, ListWait } from './list-state.tsx'
import { findValidators, isAt, orderValidators, type ValidatorChoice } from './order-validators.ts'
import { ValidatorList } from './validator-list.tsx'

export type ValidatorsFieldProps = {
  account: Account
  validators: readonly ValidatorChoice[]
  isLoading?: boolean | undefined
  /** Why there is no list, or what is wrong with the choice. */
  error?: Error | null | undefined
  /** Addresses. */
  chosen: readonly string[]
  onChange(chosen: string[]): void
  /** So many can be chosen. */
  most: number
  /** Its address. It comes first. */
  preferred?: string | undefined
  /** Says what the figure of each validator is, in place of "Total stake". */
  stakeLabel?: string | undefined
  /** Stands at the right of the count, such as a button. */
  children?: ReactNode
}

/** For chains on which a stake backs several validators. */
export function ValidatorsField(props: ValidatorsFieldProps) {
  const { account, validators, isLoading, error, chosen, onChange, most, preferred } = props
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  // Rows that moved under the pointer would be clicked by mistake.
  const [first] = useState(chosen)
  const all = useMemo(() => {
    const isFirst = (validator: ValidatorChoice) => first.some(one => isAt(validator, one))
    // Who has left the list is still backed, until the user takes the choice back.
    const gone = first
      .filter(address => !validators.some(validator => isAt(validator, address)))
      .map(address => ({
        address,
        ...(validators.length > 0 && { note: t('staking.noValidator') }),
      }))
    const ordered = orderValidators(validators, preferred)
    return [...gone, ...ordered.filter(isFirst), ...ordered.filter(one => !isFirst(one))]
  }, [validators, preferred, first, t])

  const isFull = chosen.length >= most
  const isChosen = (validator: ValidatorChoice) => chosen.some(one => isAt(validator, one))
  const toRow = (validator: ValidatorChoice) => ({
    ...validator,
    disabled: !isChosen(validator) && (validator.disabled || isFull),
  })
  const toggle = (validator: ValidatorChoice) =>
    onChange(
      isChosen(validator)
        ? chosen.filter(one => !isAt(validator, one))
        : [...chosen, validator.address],
    )

  return (
    <Box gap={8}>
      {error && <ListProblem error={error} />}
      <div className="flex min-h-32 items-center justify-between gap-16">
        <Label as="span" aria-live="polite">
          {t('staking.chosenOf', { chosen: chosen.length, most })}
        </Label>
        {props.children}
      </div>
      <ValidatorSearchInput
        noMargin
        search={search}
        onSearch={event => setSearch(event.target.value)}
      />
      {isLoading ? (
        <ListWait />
      ) : (
        <ValidatorList
          account={account}
          validators={(search ? findValidators(all, search) : all).map(toRow)}
          chosen={chosen}
          onChoose={toggle}
          stakeLabel={props.stakeLabel ?? t('staking.totalStake')}
          maxHeight={350}
          placeholder={search && <ValidatorNoResultPlaceholder search={search} />}
        />
      )}
    </Box>
  )
}
