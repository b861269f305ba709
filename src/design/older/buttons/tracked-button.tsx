import { type MouseEvent, useContext } from 'react'
import { styled } from 'styled-components'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'
import { AnalyticsDrawerContext } from '../../host/analytics-drawer.ts'
import { UiButton, type UiButtonProps } from '../kit/elements/ui-button.tsx'

export type TrackedButtonProps = Omit<UiButtonProps, 'onClick' | 'ref'> & {
  onClick?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined
  /** Blocks clicks and shows nothing. */
  isLoading?: boolean | undefined
  /** What a click reports before it acts, with the name of the drawer around the button. */
  event?: string | undefined
  eventProperties?: AnalyticsProperties | undefined
  big?: boolean | undefined
  inverted?: boolean | undefined
}

export function TrackedButton(props: TrackedButtonProps) {
  const { onClick, isLoading, event, eventProperties, big, inverted, ...button } = props
  const { analyticsDrawerName: drawer } = useContext(AnalyticsDrawerContext)

  function click(click: MouseEvent<HTMLButtonElement>) {
    if (event) track(event, { ...(drawer && { drawer }), ...eventProperties })
    onClick?.(click)
  }

  return (
    <FixedButton
      {...button}
      $big={big}
      onClick={onClick && !isLoading && !button.disabled ? click : undefined}
    />
  )
}

const FixedButton = styled(UiButton)<{ $big?: boolean | undefined }>`
  height: 40px;
  padding: 0 24px;
  font-size: ${({ $big }) => ($big ? 14 : 12)}px;
  line-height: 40px;
  ${({ variant }) => variant === 'shade' && 'background-color: transparent !important;'}
`
