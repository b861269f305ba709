import { type ComponentType, useContext, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import { DrawerContext } from '#renderer/shell/drawer/drawer.ts'
import type { DialogOpener } from './dialog-opener.ts'
import { PerpsDialog } from './perps-dialog.tsx'
import type { PerpsFormProps } from './perps-form.tsx'

/** An app asks for the form, and hears what the user decides. */
export type FormRequest<Answer> = {
  asker: Asker
  onReview(answer: Answer): void
  onCancel(): void
}

/** What the user has entered so far. */
type Draft = { text: string; accountId?: string }
export type DraftProps = { draft: Draft; onDraft(change: Partial<Draft>): void }

const blank: Draft = { text: '' }

type Props<Request extends object> = Pick<PerpsFormProps, 'prefix'> & {
  opener: DialogOpener<Request>
  Form: ComponentType<Request & DraftProps>
}

/** Each opening has a form of its own. */
export function PerpsFormDialog<Request extends FormRequest<never>>(props: Props<Request>) {
  const { prefix, opener, Form } = props
  const { t } = useTranslation()
  const request = opener.useData()
  const [entered, enter] = useState<{ request?: Request | undefined; draft: Draft }>({
    draft: blank,
  })
  const draft = entered.request === request ? entered.draft : blank
  // The drawer that adds an account would open behind the dialog.
  const hasRoom = !useContext(DrawerContext).state.open
  function close() {
    request?.onCancel()
    opener.close()
  }
  return (
    <PerpsDialog
      isOpen={request !== undefined && hasRoom}
      title={t(`${prefix}.title`)}
      description={t(`${prefix}.description`)}
      asker={request?.asker}
      onClose={close}
    >
      {request && (
        <Form
          {...request}
          draft={draft}
          onDraft={change => enter({ request, draft: { ...draft, ...change } })}
        />
      )}
    </PerpsDialog>
  )
}
