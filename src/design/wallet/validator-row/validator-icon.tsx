import { styled } from 'styled-components'
import { Box } from '../../older/layout/box.tsx'

/** As large as an avatar. */
export const AvatarSquare = styled(Box)`
  flex-shrink: 0;
  align-items: center;
  justify-content: center;
  width: 24px;
  height: 24px;
  border-radius: 4px;
`

/** The square around an avatar or a glyph; `isSR` tints it. */
export const ValidatorIconContainer = styled(AvatarSquare).withConfig({
  shouldForwardProp: name => name !== 'isSR',
})<{ isSR?: boolean | undefined }>`
  background: ${({ theme, isSR }) =>
    isSR ? theme.colors.opacityDefault.c10 : theme.colors.neutral.c40};
  color: ${({ theme, isSR }) => (isSR ? theme.colors.primary.c80 : theme.colors.neutral.c70)};
`

/** The avatar of a validator without a picture. */
export const FirstLetterIcon = ({ label }: { label?: string | undefined }) => (
  <LetterSquare>{getAvatarLetters(label)}</LetterSquare>
)

const SYMBOL = /[©®\u2000-\u3300]/

/** The first letter or emoji of a name; a symbol among its first two brings both. */
export function getAvatarLetters(label = ''): string {
  const [first = '', second = ''] = label
  return (SYMBOL.test(first + second) ? first + second : first).toUpperCase()
}

const LetterSquare = styled(AvatarSquare)`
  overflow: hidden;
  background: ${({ theme }) => theme.colors.neutral.c40};
  color: ${({ theme }) => theme.colors.neutral.c80};
  font: 600 13px / 24px Inter, Arial;
`
