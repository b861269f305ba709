import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { ChevronDown, ChevronUp } from '#design/norva/icons/icon-set.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import {
  ValidatorNoResultPlaceholder,
  ValidatorSearchInput,
} from '#design/wallet/validator-list/validator-search.tsx'
import { ListProblem, ListWait } from './list-state.tsx'
import { findValidators, isAt, orderValidators, type ValidatorChoice } from './order-validators.ts'
import { ValidatorList } from './validator-list.tsx'

export type ValidatorFieldProps = {
  account: Account
  validators: readonly ValidatorChoice[]
  isLoading?: boolean | undefined
  /** Why there is no list, or what is wrong with the chosen one. */
  error?: Error | null | undefined
  /** An address. */
  chosen: string | undefined
  onChoose(validator: ValidatorChoice): void
  /** Its address. It comes first, and is chosen by itself. */
  preferred?: string | undefined
  /** Says what the figure of each validator is, in place of "Total stake". */
  stakeLabel?: string | undefined
  /** The whole list stays there, as on a step of its own. */
  isOpen?: boolean | undefined
  /** They keep the order that they come in; else the largest stake is first. */
  isOrdered?: boolean | undefined
  /** For a server that finds and orders the validators itself. */
  onSearch?: ((search: string) => void) | undefined
  /** Near the end of the list, of which a server knows more. */
  onEnd?: (() => void) | undefined
}

/** Nobody has chosen yet, or the bridge has not looked at the choice so far. */
const openErrors = ['RecipientRequired', 'ValAddressRequired', 'RedelegateDstValAddressRequired']

/** What `useValidators` gives. */
export type ShownOffer = Pick<
  ValidatorFieldProps,
  'validators' | 'isLoading' | 'error' | 'preferred'
>

/** Shows all validators until one is chosen, and then that one. */
export function ValidatorField(props: ValidatorFieldProps) {
  const { account, validators, isLoading, error, chosen, preferred, isOpen, onSearch } = props
  const isOrdered = props.isOrdered || onSearch !== undefined
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  const [isUnfolded, setUnfolded] = useState(false)
  const ordered = useMemo(
    () => (isOrdered ? validators : orderValidators(validators, preferred)),
    [validators, preferred, isOrdered],
  )
  useAutomaticChoice(ordered, props)

  const current = ordered.find(validator => isAt(validator, chosen))
  const canFold = !isOpen && current !== undefined
  const isFolded = canFold && !isUnfolded
  const found = onSearch || !search ? ordered : findValidators(ordered, search)
  const shown = isFolded ? [current] : found

  function changeSearch(next: string) {
    setSearch(next)
    onSearch?.(next)
  }

  function choose(validator: ValidatorChoice) {
    if (isFolded) return setUnfolded(true)
    setUnfolded(false)
    if (search) changeSearch('')
    props.onChoose(validator)
  }

  return (
    <Box gap={8}>
      {error && !isErrorNamed(error, ...openErrors) && <ListProblem error={error} />}
      <Label as="span">
        {isFolded || isLoading || props.onEnd || (error && validators.length === 0)
          ? t('delegation.validator')
          : t('vote.steps.castVotes.validators', { total: shown.length })}
      </Label>
      {!isFolded && (validators.length > 0 || search) && (
        <ValidatorSearchInput
          noMargin
          search={search}
          onSearch={event => changeSearch(event.target.value)}
        />
      )}
      {isLoading ? (
        <ListWait />
      ) : (
        <ValidatorList
          account={account}
          validators={shown}
          chosen={chosen ? [chosen] : []}
          onChoose={choose}
          stakeLabel={props.stakeLabel ?? t('staking.totalStake')}
          maxHeight={isOpen ? 350 : 240}
          placeholder={search && <ValidatorNoResultPlaceholder search={search} />}
          onEnd={isFolded ? undefined : props.onEnd}
        />
      )}
      {canFold && (
        <BaseButton
          size="xs"
          appearance="no-background"
          className="self-center"
          icon={isFolded ? ChevronDown : ChevronUp}
          onClick={() => setUnfolded(isFolded)}
        >
          {t(isFolded ? 'distribution.showAll' : 'distribution.showLess')}
        </BaseButton>
      )}
    </Box>
  )
}

/** The preferred validator, or the only one, is chosen as soon as it is there, unless there is a choice already. */
function useAutomaticChoice(
  validators: readonly ValidatorChoice[],
  { chosen, preferred, onChoose, onSearch }: ValidatorFieldProps,
) {
  const possible = validators.filter(({ disabled }) => !disabled)
  // What a server has found is not all that there is.
  const only = possible.length === 1 && !onSearch ? possible[0] : undefined
  const found = possible.find(validator => isAt(validator, preferred)) ?? only
  const choose = useEffectEvent(() => {
    if (found && !chosen) onChoose(found)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when it appears
  useEffect(() => choose(), [found?.address])
}
