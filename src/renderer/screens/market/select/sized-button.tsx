import { css, styled } from 'styled-components'
import { UiButton } from '#design/older/kit/elements/ui-button.tsx'

/** The kit's button in the sizes of the market and the device manager. */
export const SizedButton = styled(UiButton).withConfig({
  shouldForwardProp: name => name !== 'big',
})<{ big?: boolean }>`
  ${({ Icon, big }) => (Icon ? sizes.icon : big ? sizes.big : sizes.small)}
  ${({ variant }) =>
    variant === 'shade' && 'border: 1px solid currentColor; background-color: transparent;'}
`

const sizes = {
  icon: css`
    width: 40px;
    height: 40px;
    padding: 0;
  `,
  big: css`
    height: 48px;
    padding: 0 25px;
    font-size: 14px;
    line-height: 48px;
  `,
  small: css`
    height: 32px;
    padding: 0 15px;
    font-size: 12px;
    line-height: 32px;
  `,
}
