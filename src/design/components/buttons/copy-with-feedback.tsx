import { useEffect, useState } from 'react'
import { styled } from 'styled-components'
import { copyToClipboard } from '#core/browser/clipboard.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import { focusOutline } from '../../themed-kit/elements/focus-outline.ts'
import { darken, lighten } from '../../themed-kit/theme/color-functions.ts'
import { StrokeIcons } from '../icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'

const confirmationTime = 1000

/** Copies the text and says so for a second after the last click. */
export function CopyWithFeedback({ text, ...row }: { text: string }) {
  const { t } = useTranslation()
  const [copies, setCopies] = useState(0)

  useEffect(() => {
    if (copies === 0) return
    const timer = setTimeout(() => setCopies(0), confirmationTime)
    return () => clearTimeout(timer)
  }, [copies])

  async function copy() {
    if (await copyToClipboard(text)) setCopies(copies => copies + 1)
  }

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
      <span>{t(copies > 0 ? 'common.copied' : 'common.copy')}</span>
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
