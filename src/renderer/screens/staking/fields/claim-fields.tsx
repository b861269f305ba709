import { Fragment } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Popover } from '#design/older/choices/popover.tsx'
import { ToggleButton } from '#design/older/choices/toggle-button.tsx'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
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
          <div className="pt-4 body-2 text-muted">
            <Popover position="right" content={<Explanations />}>
              <span className="flex items-center gap-8">
                {t(`${texts}.compoundOrClaim`)}
                <StrokeIcons.Information size="S" />
              </span>
            </Popover>
          </div>
          <ToggleButton
            value={mode === modes[1] ? modes[1] : modes[0]}
            options={[
              { value: modes[0], label: t(`${texts}.claim`) },
              { value: modes[1], label: t(`${texts}.compound`) },
            ]}
            onChange={onChangeMode}
          />
        </Box>
      )}
      <PositionSelect {...select} label={t(`${texts}.selectLabel`)} />
    </Box>
  )
}

function Explanations() {
  const { t } = useTranslation()
  return (
    <dl className="flex flex-col gap-4 p-8 body-3">
      {['compound', 'claim'].map(choice => (
        <Fragment key={choice}>
          <dt className="body-3-semi-bold">{t(`${texts}.${choice}`)}</dt>
          <dd className="text-muted not-last:mb-8">{t(`${texts}.${choice}Description`)}</dd>
        </Fragment>
      ))}
    </dl>
  )
}
