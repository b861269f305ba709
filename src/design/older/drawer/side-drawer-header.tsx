import type { ComponentType, ReactNode, SyntheticEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { styled } from 'styled-components'
import { Button } from '../buttons/button.tsx'
import { focusOutline } from '../kit/elements/focus-outline.ts'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Text } from '../layout/text.tsx'
import { useDeviceBlocked } from '../motion/device-blocker.ts'

export type SideDrawerHeaderProps = {
  title?: ReactNode
  titleId?: string | undefined
  /** The user asks to close. Without it there is no way to. */
  onRequestClose?: ((event: KeyboardEvent | SyntheticEvent) => void) | undefined
  /** Without it there is no back button. */
  onRequestBack?: ((event: SyntheticEvent) => void) | undefined
  /** In place of the close button. */
  closeButtonComponent?:
    | ComponentType<{ onRequestClose(event: KeyboardEvent | SyntheticEvent): void }>
    | undefined
}

export function SideDrawerHeader({
  title,
  titleId,
  onRequestClose,
  onRequestBack,
  closeButtonComponent: CloseButton = CrossButton,
}: SideDrawerHeaderProps) {
  const { t } = useTranslation()
  const isDeviceBlocked = useDeviceBlocked()
  if (!title && !onRequestClose && !onRequestBack) return null
  return (
    <Row $isCorner={!title && !onRequestBack}>
      {onRequestBack ? (
        <Button px={2} ml="-8px" onClick={onRequestBack}>
          <StrokeIcons.ArrowLeft size="XS" />
          <Text ff="Inter|Medium" fontSize={4} color="neutral.c60">
            {t('common.back')}
          </Text>
        </Button>
      ) : (
        <div />
      )}
      {title && (
        <Text id={titleId} ff="Inter|SemiBold" fontWeight={600} fontSize="18px">
          {title}
        </Text>
      )}
      {onRequestClose && !isDeviceBlocked ? (
        <CloseButton onRequestClose={onRequestClose} />
      ) : (
        <div />
      )}
    </Row>
  )
}

function CrossButton({ onRequestClose }: { onRequestClose(event: SyntheticEvent): void }) {
  const { t } = useTranslation()
  return (
    <Cross type="button" aria-label={t('common.close')} onClick={onRequestClose}>
      <StrokeIcons.Close size="S" />
    </Cross>
  )
}

const Row = styled.header<{ $isCorner: boolean }>`
  position: relative;
  z-index: 200;
  display: flex;
  flex-shrink: 0;
  align-items: center;
  align-self: ${({ $isCorner }) => ($isCorner ? 'flex-end' : 'stretch')};
  justify-content: space-between;
  box-sizing: border-box;
  height: 62px;
  padding: 24px;
`

const Cross = styled.button`
  display: inline-flex;
  margin: -4px;
  padding: 4px;
  border-radius: 50%;
  color: ${({ theme }) => theme.colors.neutral.c80};
  cursor: pointer;
  transition: filter 150ms ease-out;
  user-select: none;
  -webkit-app-region: no-drag;
  -webkit-tap-highlight-color: transparent;
  ${focusOutline}

  &:hover {
    filter: opacity(0.8);
  }

  &:active {
    filter: opacity(0.5);
  }
`
