import { useEffect } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { isPhraseBegun } from '#core/log/secret-text.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'

const ID = 'phrase-typed'

/**
 * Beginners look for a place to enter their recovery phrase, and find a search, or a name that other
 * installations get. No field takes one: it is emptied before its own handler hears of the words.
 */
export function PhraseGuard() {
  const { t } = useTranslation()
  const { pushToast, dismissToast } = useToasts()
  useEffect(() => {
    function guard({ target }: Event) {
      // In prose, as many such words may stand in a row. A password may consist of them.
      if (!(target instanceof HTMLInputElement) || 'isPassword' in target.dataset) return
      if (!isPhraseBegun(target.value)) return
      empty(target)
      target.blur() // the words that follow would be a piece of their own
      dismissToast(ID)
      pushToast({
        id: ID,
        icon: 'warning',
        title: t('phraseTyped.title'),
        text: t('phraseTyped.text'),
      })
    }
    window.addEventListener('input', guard, { capture: true })
    return () => window.removeEventListener('input', guard, { capture: true })
  }, [t, pushToast, dismissToast])
  return null
}

/** React takes no notice of a value set in the ordinary way, and would write the old text again. */
function empty(input: HTMLInputElement) {
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(input, '')
}
