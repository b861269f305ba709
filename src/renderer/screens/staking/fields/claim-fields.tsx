import { useTranslation } from '#core/display/use-translation.ts'
import { ToggleButton } from '#design/older/choices/toggle-button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { PositionSelect, type PositionSelectProps } from './position-select.tsx'

export type ClaimFieldsProps<Mode extends string> = Omit<PositionSelectProps, 'label'> & {
  /**
   * The transaction's modes: rewards go to the balance, or are staked in their turn. Missing where the
   * chain does only the first.
   */
  modes?: readonly [claim: Mode, compound: Mode] | undefined
  mode: string | undefined
  onChangeMode(mode: Mode): void
}

const texts = 'cosmos.claimRewards.flow.steps.claimRewards'

/** Whose rewards are claimed, and what becomes of them. A position's amount is its reward. */
export function ClaimFields<Mode extends string>(props: ClaimFieldsProps<Mode>) {
  const { modes, mode, onChangeMode, ...select } = props
  const { t } = useTranslation()
  return (
    <Box gap={24}>
      {modes && (
        <Box gap={8}>
          <span className="body-2 text-muted">{t(`${texts}.compoundOrClaim`)}</span>
          <ToggleButton
            value={mode === modes[1] ? modes[1] : modes[0]}
            options={[
              { value: modes[0], label: t(`${texts}.claim`) },
              { value: modes[1], label: t(`${texts}.compound`) },
            ]}
            onChange={onChangeMode}
          />
          <span className="body-3 text-muted">
            {t(`${texts}.${mode === modes[1] ? 'compound' : 'claim'}Description`)}
          </span>
        </Box>
      )}
      <PositionSelect {...select} label={t(`${texts}.selectLabel`)} />
    </Box>
  )
}
