import { useTranslation } from '#core/display/use-translation.ts'
import { useHolderHint } from './use-holder-hint.ts'

/** Why a device may not answer: an embedded app speaks with it, or it still waits for its user. */
export function EarlierQuestionHint() {
  const { t } = useTranslation()
  return useHolderHint() ?? t('DeviceAction.answerEarlierQuestion')
}
