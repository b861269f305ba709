import { type ReactNode, useId } from 'react'
import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import type { ModalName } from '#renderer/shell/store/modals.slice.ts'

type Props = {
  name: ModalName
  title: string
  subTitle?: string
  description: string
  isLoading: boolean
  canSave: boolean
  onSave(): void
  onClose(): void
  /** Beside the button that saves. */
  otherAction?: ReactNode
  /** The fields. */
  children: ReactNode
}

/** Enter saves where the button would, and nowhere else: it is the form's own. */
export function PasswordDialog(props: Props) {
  const { name, title, subTitle, description, isLoading, canSave, onSave, onClose, otherAction } =
    props
  const { t } = useTranslation()
  const formId = useId()
  return (
    <Modal name={name} centered preventBackdropClick={isLoading} onClose={onClose}>
      <ModalBody
        title={title}
        onClose={onClose}
        render={() => (
          <Form
            id={formId}
            onSubmit={event => {
              event.preventDefault()
              if (canSave && !isLoading) onSave()
            }}
          >
            <Text as="p" ff="Inter|Regular" fontSize={4} color="neutral.c80">
              {subTitle && <Emphasis>{subTitle} </Emphasis>}
              {description}
            </Text>
            {props.children}
          </Form>
        )}
        renderFooter={() => (
          <>
            {otherAction}
            <Button primary type="submit" form={formId} disabled={!canSave} isLoading={isLoading}>
              {t('common.save')}
            </Button>
          </>
        )}
      />
    </Modal>
  )
}

const Emphasis = styled.strong`
  color: ${({ theme }) => theme.colors.neutral.c100};
  font-weight: 600;
`

const Form = styled.form`
  display: flex;
  flex-direction: column;
  gap: 24px;
`
