import type { ReactNode } from 'react'
import { styled } from 'styled-components'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import type { UiTheme } from '../kit/theme/theme.ts'

export type BreadcrumbProps = {
  steps: readonly { id: string; label?: ReactNode; excludeFromBreadcrumb?: boolean | undefined }[]
  stepId: string
  /** Places among the steps shown, from 0. */
  errorSteps?: readonly number[] | undefined
  disabledSteps?: readonly number[] | undefined
}

type State = 'done' | 'current' | 'ahead' | 'failed' | 'disabled'

/** How far the user has come in a flow. */
export function Breadcrumb({ steps, stepId, errorSteps, disabledSteps }: BreadcrumbProps) {
  const current = steps.findIndex(({ id }) => id === stepId)
  const shown = steps
    .map((step, index) => ({ ...step, distance: index - current }))
    .filter(({ excludeFromBreadcrumb }) => !excludeFromBreadcrumb)

  function getState(place: number, distance: number): State {
    if (errorSteps?.includes(place)) return 'failed'
    if (disabledSteps?.includes(place)) return 'disabled'
    return distance === 0 ? 'current' : distance < 0 ? 'done' : 'ahead'
  }

  return (
    <Row>
      {shown.map(({ id, label, distance }, place) => {
        const state = getState(place, distance)
        return (
          <Step
            key={id}
            $state={state}
            aria-current={distance === 0 ? 'step' : undefined}
            aria-disabled={state === 'disabled' || undefined}
          >
            <Mark>
              {state === 'done' && <StrokeIcons.Check size="XS" />}
              {state === 'failed' && <StrokeIcons.Close size="XS" />}
              {state !== 'done' && state !== 'failed' && place + 1}
            </Mark>
            {label}
          </Step>
        )
      })}
    </Row>
  )
}

const Row = styled.ol`
  display: flex;
  flex-shrink: 0;
  padding: 0 20px 20px;

  /* In a low window, or with large type, the step itself needs the room. */
  @media (max-height: 480px) {
    display: none;
  }
`

type Colors = { line: string; fill: string; mark: string; text: string }

function getColors({ theme, $state }: { theme: UiTheme; $state: State }): Colors {
  const { neutral, primary, error, background } = theme.colors
  const plain = { line: neutral.c40, fill: background.card, mark: neutral.c70, text: neutral.c70 }
  const states: Record<State, Colors> = {
    done: { line: primary.c80, fill: background.card, mark: primary.c80, text: neutral.c70 },
    current: { line: primary.c80, fill: primary.c80, mark: neutral.c00, text: neutral.c100 },
    ahead: plain,
    failed: { line: error.c50, fill: error.c50, mark: neutral.c00, text: error.c50 },
    disabled: { ...plain, mark: neutral.c50, text: neutral.c50 },
  }
  return states[$state]
}

const Mark = styled.span`
  position: relative;
  display: grid;
  width: 24px;
  height: 24px;
  place-items: center;
  border: 1px solid;
  border-radius: 50%;
  font-variant-numeric: tabular-nums;
`

/** As wide as the others, unless its longest word needs more. Half of each line belongs to it. */
const Step = styled.li<{ $state: State }>`
  position: relative;
  display: flex;
  flex: 1 1 0;
  flex-direction: column;
  gap: 8px;
  align-items: center;
  padding: 0 4px;
  color: ${props => getColors(props).text};
  font: 500 12px / 16px Inter, sans-serif;
  text-align: center;

  &:not(:first-child)::before,
  &:not(:last-child)::after {
    position: absolute;
    top: 12px;
    width: calc(50% - 20px);
    height: 1px;
    background: ${({ theme }) => theme.colors.neutral.c40};
    content: '';
  }

  &::before {
    left: 0;
  }

  &::after {
    right: 0;
  }

  ${Mark} {
    border-color: ${props => getColors(props).line};
    background: ${props => getColors(props).fill};
    color: ${props => getColors(props).mark};
  }
`
