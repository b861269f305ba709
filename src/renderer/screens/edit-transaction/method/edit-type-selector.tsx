import { useId } from 'react'
import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import type { EditType } from '#core/model/account-bridge.ts'
import { UiLink } from '#design/older/kit/elements/ui-link.tsx'
import { Box } from '#design/older/layout/box.tsx'

export type EditTypeSelectorProps = {
  editType: EditType | undefined
  haveFundToSpeedup: boolean
  isOldestEditableOperation: boolean
  canSpeedup: boolean
  canCancel: boolean
  /** Of the coin that pays the fees. */
  ticker: string
  /** Without it there is no link. */
  learnMoreLabel?: string | undefined
  /** The choice is being carried out. */
  disabled?: boolean | undefined
  onSpeedupClick(): void
  onCancelClick(): void
  onLearnMoreClick(): void
}

/** A higher fee for the pending payment, or the money back. */
export function EditTypeSelector(props: EditTypeSelectorProps) {
  const { editType, canSpeedup, canCancel, ticker, learnMoreLabel, disabled } = props
  const { t } = useTranslation()
  const name = useId()
  return (
    <Box flow={3}>
      <Choices role="radiogroup" aria-label={t('operation.edit.title')} disabled={disabled}>
        <Card data-testid="edit-speedup">
          <input
            type="radio"
            name={name}
            checked={editType === 'speedup'}
            disabled={!canSpeedup}
            onChange={props.onSpeedupClick}
          />
          <Title>{t('operation.edit.speedUp.title')}</Title>
          <Text>{t(findSpeedupTextKey(props))}</Text>
        </Card>
        <Card data-testid="edit-cancel">
          <input
            type="radio"
            name={name}
            checked={editType === 'cancel'}
            disabled={!canCancel}
            onChange={props.onCancelClick}
          />
          <Title>{t('operation.edit.cancel.title')}</Title>
          <Text>
            {canCancel
              ? t('operation.edit.cancel.description', { ticker })
              : t('operation.edit.error.notEnoughFundsToCancel')}
          </Text>
        </Card>
      </Choices>
      {learnMoreLabel && (
        <UiLink
          alwaysUnderline
          size="small"
          style={{ alignSelf: 'center' }}
          onClick={props.onLearnMoreClick}
        >
          {learnMoreLabel}
        </UiLink>
      )}
    </Box>
  )
}

function findSpeedupTextKey(props: EditTypeSelectorProps): string {
  const { haveFundToSpeedup, isOldestEditableOperation } = props
  if (!haveFundToSpeedup) return 'operation.edit.error.notEnoughFundsToSpeedup'
  return isOldestEditableOperation
    ? 'operation.edit.speedUp.description'
    : 'operation.edit.error.notlowestNonceToSpeedup'
}

const Choices = styled.fieldset`
  display: flex;
  flex-direction: column;
  gap: 12px;
  min-width: 0;
  padding: 4px 0; /* for the outline */
  border: 0;
`

const Card = styled.label`
  display: grid;
  grid-template-columns: auto 1fr;
  gap: 4px 12px;
  padding: 16px;
  border: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  border-radius: 8px;
  color: ${({ theme }) => theme.colors.neutral.c100};
  cursor: pointer;

  &:hover {
    border-color: ${({ theme }) => theme.colors.neutral.c60};
  }

  &:has(:checked) {
    border-color: ${({ theme }) => theme.colors.primary.c80};
    box-shadow: inset 0 0 0 1px ${({ theme }) => theme.colors.primary.c80};
  }

  &:has(:disabled) {
    border-color: ${({ theme }) => theme.colors.neutral.c30};
    color: ${({ theme }) => theme.colors.neutral.c70};
    cursor: default;
  }

  &:has(:focus-visible) {
    outline: 2px solid ${({ theme }) => theme.colors.primary.c80};
    outline-offset: 2px;
  }

  input {
    margin: 2px 0;
    outline: none;
    accent-color: ${({ theme }) => theme.colors.primary.c80};
  }
`

const Title = styled.span`
  font: 600 12px / 20px Inter, sans-serif;
  text-transform: uppercase;
`

const Text = styled.span`
  grid-column: 2;
  color: ${({ theme }) => theme.colors.neutral.c70};
  font: 500 13px / 18px Inter, sans-serif;
`
