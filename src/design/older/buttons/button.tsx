import type { MouseEvent, Ref } from 'react'
import { styled } from 'styled-components'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'
import { UiButton, type UiButtonProps } from '../kit/elements/ui-button.tsx'
import { Spinner } from '../motion/spinner.tsx'

type Flags = {
  primary?: boolean | undefined
  danger?: boolean | undefined
  lighterPrimary?: boolean | undefined
  lighterDanger?: boolean | undefined
  outline?: boolean | undefined
  outlineGrey?: boolean | undefined
  /** For coloured backgrounds. */
  inverted?: boolean | undefined
  small?: boolean | undefined
}

export type ButtonProps = Omit<UiButtonProps, 'onClick' | keyof Flags> &
  Flags & {
    onClick?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined
    /** Shows a spinner and blocks clicks. */
    isLoading?: boolean | undefined
    /** What a click reports before it acts. */
    event?: string | undefined
    eventProperties?: AnalyticsProperties | undefined
    innerRef?: Ref<HTMLButtonElement> | undefined
  }

export function Button(props: ButtonProps) {
  const { onClick, event, eventProperties, isLoading, innerRef, children, ...rest } = props
  const { look, button } = splitLook(rest)

  function click(click: MouseEvent<HTMLButtonElement>) {
    if (event) track(event, eventProperties)
    onClick?.(click)
  }

  return (
    <Root
      position="relative"
      {...look}
      {...button}
      ref={innerRef}
      aria-busy={isLoading || undefined}
      $isLoading={isLoading}
      onClick={onClick && !isLoading && !button.disabled ? click : undefined}
    >
      {isLoading && <CentredSpinner size={16} />}
      <Content>{children}</Content>
    </Root>
  )
}

const Content = styled.span`
  display: inline-flex;
  align-items: center;
  min-width: 0;
  gap: inherit;
`

const CentredSpinner = styled(Spinner)`
  position: absolute;
  inset: 0;
  margin: auto;
`

/** The content keeps its place under the spinner, so that the button keeps its width. */
const Root = styled(UiButton)<{ $isLoading?: boolean | undefined }>`
  ${({ $isLoading }) => $isLoading && `> :not(${CentredSpinner}) { opacity: 0; }`}
`

type Look = Pick<
  UiButtonProps,
  'variant' | 'outline' | 'bg' | 'color' | 'border' | 'borderColor' | 'height' | 'px' | 'fontSize'
>

const plain: Look = { variant: 'shade', outline: true, border: 'none' }

const looks = {
  primary: { variant: 'main' }, // as the other kit's, which may stand on the next screen
  danger: { bg: 'alertRed', color: 'neutral.c00' },
  lighterPrimary: { bg: 'primary.c10', color: 'primary.c80' },
  lighterDanger: { bg: 'error.c10', color: 'error.c50' },
  outlineGrey: { variant: 'shade', outline: true, borderColor: 'neutral.c50' },
  outline: { variant: 'color', outline: true },
} satisfies { [Flag in keyof Flags]: Look }

const invertedLooks: { [Flag in keyof Flags]: Look } = {
  primary: { bg: 'neutral.c00', color: 'primary.c80' },
  danger: { bg: 'neutral.c00', color: 'alertRed' },
}

const small: Look = { height: 32, px: '16px', fontSize: '12px' }

function splitLook({ inverted, small: isSmall, ...props }: Omit<ButtonProps, 'event'>) {
  const { primary, danger, lighterPrimary, lighterDanger, outline, outlineGrey, ...button } = props
  const flags = { primary, danger, lighterPrimary, lighterDanger, outlineGrey, outline }
  const flag = (Object.keys(looks) as (keyof typeof looks)[]).find(name => flags[name])
  const look: Look = button.variant
    ? { outline }
    : flag
      ? (inverted && invertedLooks[flag]) || looks[flag]
      : plain
  return { look: { ...look, ...(isSmall && small) }, button }
}
