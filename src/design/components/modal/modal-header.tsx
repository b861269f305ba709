import { type ReactNode, useContext } from 'react'
import { useTranslation } from 'react-i18next'
import { styled } from 'styled-components'
import { focusOutline } from '../../themed-kit/elements/focus-outline.ts'
import { StrokeIcons } from '../icons/stroke-icons.ts'
import { ModalTitleId } from './modal-title-id.ts'

export type ModalHeaderProps = {
  title?: ReactNode
  /** Without it there is no close button. */
  onClose?: (() => void) | undefined
  /** Without it there is no back button. */
  onBack?: (() => void) | undefined
}

export function ModalHeader({ title, onClose, onBack }: ModalHeaderProps) {
  const { t } = useTranslation()
  const titleId = useContext(ModalTitleId)
  if (!title && !onClose && !onBack) return null
  return (
    <Row>
      {onBack && (
        <IconButton type="button" aria-label={t('common.back')} onClick={() => onBack()}>
          <StrokeIcons.ArrowLeft size="S" />
        </IconButton>
      )}
      <Title id={titleId}>{title}</Title>
      {onClose && (
        <IconButton type="button" aria-label={t('common.close')} onClick={() => onClose()}>
          <StrokeIcons.Close size="S" />
        </IconButton>
      )}
    </Row>
  )
}

/** The title stands in the middle whatever buttons there are. */
const Row = styled.header`
  display: grid;
  flex-shrink: 0;
  grid-template-columns: 32px minmax(0, 1fr) 32px;
  gap: 8px;
  align-items: center;
  min-height: 64px;
  padding: 16px;
`

const Title = styled.h2`
  grid-area: 1 / 2;
  color: ${({ theme }) => theme.colors.neutral.c100};
  font: 600 16px / 24px Inter, sans-serif;
  text-align: center;
  overflow-wrap: anywhere;
`

const IconButton = styled.button`
  display: grid;
  grid-area: 1 / 3;
  width: 32px;
  height: 32px;
  place-items: center;
  border-radius: 50%;
  color: ${({ theme }) => theme.colors.neutral.c70};
  cursor: pointer;
  ${focusOutline}

  &:first-child {
    grid-column: 1;
  }

  &:hover {
    background: ${({ theme }) => theme.colors.neutral.c30};
    color: ${({ theme }) => theme.colors.neutral.c100};
  }
`
