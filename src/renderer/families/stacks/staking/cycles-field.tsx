import { useState } from 'react'
import { StacksInvalidNumCycles } from '#coins/stacks/errors.ts'
import {
  DAYS_IN_CYCLE,
  isValidNumCycles,
  STACKS_MAX_STAKING_CYCLES as max,
  STACKS_MIN_STAKING_CYCLES as min,
  parseNumCycles,
} from '#coins/stacks/staking/cycles.ts'
import type { StacksTransaction } from '#coins/stacks/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { LabelledField } from './labelled-field.tsx'

type Props = StakingStepProps<StacksTransaction> & { label: string; autoFocus?: boolean }

/** For how long the coins are locked. */
export function CyclesField({ transaction, status, patch, label, autoFocus }: Props) {
  const { t } = useTranslation()
  const { familySpecificData } = transaction
  const [text, setText] = useState(() => String(familySpecificData?.numCycles ?? ''))
  const numCycles = parseNumCycles(text)
  const isWrong = text.trim() !== '' && !isValidNumCycles(numCycles)
  // The account's stake may leave room for fewer.
  const error = isWrong ? new StacksInvalidNumCycles(undefined, { min, max }) : status.errors.data
  const weeks = ((numCycles ?? 0) * DAYS_IN_CYCLE) / 7
  const time = t('stacks.stake.weeks', { count: weeks })
  const isFirstStake = transaction.mode === 'delegate'
  const hint =
    isFirstStake && weeks > 0
      ? t('stacks.stake.lockedFor', { time })
      : t('stacks.stake.cycleLength')
  return (
    <LabelledField
      label={label}
      placeholder="1"
      data-testid="stacks-stake-num-cycles-input"
      inputMode="numeric"
      autoFocus={autoFocus}
      value={text}
      error={error}
      hint={hint}
      onChange={next => {
        setText(next)
        const { numCycles: _before, ...rest } = familySpecificData ?? {}
        const cycles = parseNumCycles(next)
        patch({
          familySpecificData: { ...rest, ...(cycles !== undefined && { numCycles: cycles }) },
        })
      }}
    />
  )
}
