import { useId } from 'react'
import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import type { EditType } from '#core/model/account-bridge.ts'
import { Radio } from '#design/older/choices/radio.tsx'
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
      <Cards>
        <Radio
          name={name}
          currentValue={editType}
          onChange={type => (type === 'cancel' ? props.onCancelClick : props.onSpeedupClick)()}
          containerProps={{
            'aria-label': t('operation.edit.title'),
            flexDirection: 'column',
            rowGap: '12px',
          }}
        >
          <Radio.Element
            outlined
            value="speedup"
            disabled={disabled || !canSpeedup}
            data-testid="edit-speedup"
            label={
              <Choice
                title={t('operation.edit.speedUp.title')}
                text={t(findSpeedupTextKey(props))}
              />
            }
          />
          <Radio.Element
            outlined
            value="cancel"
            disabled={disabled || !canCancel}
            data-testid="edit-cancel"
            label={
              <Choice
                title={t('operation.edit.cancel.title')}
                text={
                  canCancel
                    ? t('operation.edit.cancel.description', { ticker })
                    : t('operation.edit.error.notEnoughFundsToCancel')
                }
              />
            }
          />
        </Radio>
      </Cards>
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

const Choice = ({ title, text }: { title: string; text: string }) => (
  <>
    <span className="mb-4 block body-4-semi-bold uppercase">{title}</span>
    <span className="block body-3 text-muted">{text}</span>
  </>
)

/** As wide as the dialog, and marked when chosen. */
const Cards = styled.div`
  label[data-checked] {
    border-color: ${({ theme }) => theme.colors.primary.c80};
  }

  ${Radio.Element.Label} {
    flex: 1;
  }
`
