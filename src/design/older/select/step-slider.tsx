import type { ComponentPropsWithRef } from 'react'
import { styled } from 'styled-components'
import type { FieldProblem } from '../form/input-field.tsx'
import { rgba } from '../kit/theme/color-functions.ts'

export type StepSliderProps = Omit<
  ComponentPropsWithRef<'input'>,
  'onChange' | 'value' | 'type' | 'min' | 'max' | 'step' | 'children'
> & {
  /** How many positions there are. */
  steps: number
  /** The index of the position. */
  value: number
  onChange(index: number): void
  error?: FieldProblem
}

export function StepSlider({ steps, value, onChange, error, ...input }: StepSliderProps) {
  const last = Math.max(0, steps - 1)
  return (
    <Slider
      aria-invalid={Boolean(error)}
      {...input}
      type="range"
      min={0}
      max={last}
      step={1}
      value={value}
      onChange={event => onChange(event.target.valueAsNumber)}
      $share={last > 0 ? value / last : 0}
      $hasError={Boolean(error)}
    />
  )
}

const knob = 16

/** The filled part ends under the middle of the knob, which never leaves the track. */
const Slider = styled.input<{ $share: number; $hasError: boolean }>`
  --color: ${({ theme, $hasError }) => ($hasError ? theme.colors.alertRed : theme.colors.primary.c80)};

  width: 100%;
  height: 24px;
  margin: 0;
  appearance: none;
  background: none;
  cursor: pointer;

  &::-webkit-slider-runnable-track {
    height: 4px;
    border-radius: 2px;
    background: ${({ theme }) => theme.colors.neutral.c40} linear-gradient(var(--color), var(--color))
      no-repeat 0 / calc(${knob / 2}px + (100% - ${knob}px) * ${({ $share }) => $share});
  }

  &::-webkit-slider-thumb {
    width: ${knob}px;
    height: ${knob}px;
    margin-top: ${(4 - knob) / 2}px;
    border: 2px solid ${({ theme }) => theme.colors.background.card};
    border-radius: 50%;
    appearance: none;
    background: var(--color);
    box-shadow: 0 0 0 1px var(--color);
  }

  &:focus {
    outline: none;
  }

  &:focus-visible::-webkit-slider-thumb {
    box-shadow:
      0 0 0 1px var(--color),
      0 0 0 5px ${({ theme }) => rgba(theme.colors.primary.c60, 0.48)};
  }

  &:disabled {
    opacity: 0.4;
    cursor: default;
  }
`
