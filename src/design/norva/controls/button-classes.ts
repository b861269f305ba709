import { cn } from '../foundations/class-names.ts'

const appearances = {
  base: 'bg-interactive text-on-interactive hover:bg-interactive-hover active:bg-interactive-pressed',
  gray: 'bg-muted text-base hover:bg-muted-hover active:bg-muted-pressed',
  accent: 'bg-accent text-on-accent hover:bg-accent-hover active:bg-accent-pressed',
  transparent:
    'bg-muted-transparent text-base hover:bg-muted-transparent-hover active:bg-muted-transparent-pressed',
  'no-background':
    'bg-base-transparent text-base hover:bg-base-transparent-hover active:bg-base-transparent-pressed',
  red: 'bg-error-transparent text-error hover:bg-error-transparent-hover active:bg-error-transparent-pressed',
}

export type ButtonAppearance = keyof typeof appearances

type Look = { appearance: ButtonAppearance; disabled?: boolean; loading?: boolean }

/** Colours, shape and states of a button, also for other elements that look like one. */
export const buttonClasses = ({ appearance, disabled, loading }: Look): string =>
  cn(
    'inline-flex cursor-pointer items-center justify-center rounded-full transition-colors select-none',
    'outline-offset-2 outline-focus focus-visible:outline-2',
    disabled
      ? ['cursor-default text-disabled', appearance !== 'no-background' && 'bg-disabled']
      : appearances[appearance],
    loading && 'cursor-progress',
  )
