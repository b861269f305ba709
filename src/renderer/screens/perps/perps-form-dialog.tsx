import type { ComponentType } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import type { DialogOpener } from './dialog-opener.ts'
import { PerpsDialog } from './perps-dialog.tsx'
import type { PerpsFormProps } from './perps-form.tsx'

/** An app asks for the form, and hears what the user decides. */
export type FormRequest<Answer> = {
  asker: Asker
  onReview(answer: Answer): void
  onCancel(): void
}

type Props<Request extends object> = Pick<PerpsFormProps, 'prefix'> & {
  opener: DialogOpener<Request>
  Form: ComponentType<Request>
}

/** Each opening has a form of its own. */
export function PerpsFormDialog<Request extends FormRequest<never>>(props: Props<Request>) {
  const { prefix, opener, Form } = props
  const { t } = useTranslation()
  const request = opener.useData()
  function close() {
    request?.onCancel()
    opener.close()
  }
  return (
    <PerpsDialog
      isOpen={request !== undefined}
      title={t(`${prefix}.title`)}
      description={t(`${prefix}.description`)}
      asker={request?.asker}
      onClose={close}
    >
      {request && <Form {...request} />}
    </PerpsDialog>
  )
}
