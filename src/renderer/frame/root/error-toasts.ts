import { useEffect } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { keepPageAtErrors } from '#renderer/frame/start/page-errors.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'

const ID = 'page-error'

/** Tells of errors that no screen has caught, such as one in the handler of a click. */
export function ErrorToasts() {
  const { t } = useTranslation()
  const { pushToast, dismissToast } = useToasts()
  useEffect(
    () =>
      keepPageAtErrors(error => {
        appLogger.critical(error)
        dismissToast(ID) // one that comes again and again must not fill the screen
        pushToast({
          id: ID,
          icon: 'warning',
          title: t('errors.generic.title'),
          text: t('errors.generic.description'),
        })
      }),
    [t, pushToast, dismissToast],
  )
  return null
}
