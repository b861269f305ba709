import { Spinner, type SpinnerProps } from './spinner.tsx'

/** For screens that load as a whole. */
export const BigSpinner = ({ size = 44, ...spinner }: SpinnerProps) => (
  <Spinner size={size} color="primary.c80" {...spinner} />
)
