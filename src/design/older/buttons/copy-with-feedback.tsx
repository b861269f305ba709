import { styled } from 'styled-components'
import { useCopy } from '#core/browser/use-copy.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import { focusOutline } from '../kit/elements/focus-outline.ts'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { darken, lighten } from '../kit/theme/color-functions.ts'
import { Box } from '../layout/box.tsx'

/** Copies the text and says so for a second after the last click. */
export function CopyWithFeedback({ text, ...row }: { text: string }) {
  const { t } = useTranslation()
  const { isCopied, copy } = useCopy(text)
  return (
    <Row
      {...row}
      {...getClickableProps({ onClick: copy })}
      horizontal
      alignItems="center"
      flow={1}
      color="wallet"
      fontSize={4}
      ff="Inter|SemiBold"
      cursor="default"
    >
      <StrokeIcons.Copy size="S" />
      <span>{t(isCopied ? 'common.copied' : 'common.copy')}</span>
    </Row>
  )
}

const Row = styled(Box)`
  &:hover {
    color: ${({ theme }) => lighten(theme.colors.wallet, 0.1)};
  }

  &:active {
    color: ${({ theme }) => darken(theme.colors.wallet, 0.1)};
  }

  ${focusOutline}
`
