import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { useSendFlowActions, useSendFlowNavigation } from '../../flow/flow-context.tsx'
import { SkipMemoConfirmation } from './skip-memo-confirmation.tsx'

/** The screen of `SKIP_MEMO_CONFIRMATION`. */
export function SkipMemoStep() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { navigation } = useSendFlowNavigation()
  const { setRecipientSearch } = useSendFlowActions()
  const [doNotAskAgain, setDoNotAskAgain] = useState(false)
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('memoTag.learnMore'))

  function goOnWithout() {
    if (doNotAskAgain) dispatch(updateSettings({ doNotAskAgainSkipMemo: true }))
    navigation.goToNextStep()
  }

  function addMemo() {
    setRecipientSearch({ isMemoWanted: true })
    navigation.goToPreviousStep()
  }

  return (
    <SkipMemoConfirmation
      description={t('newSendFlow.skipMemo.description')}
      learnMoreLabel={t('common.learnMore')}
      doNotAskAgain={doNotAskAgain}
      doNotAskAgainLabel={t('newSendFlow.skipMemo.doNotAskAgain')}
      confirmLabel={t('newSendFlow.skipMemo.confirm')}
      cancelLabel={t('newSendFlow.skipMemo.cancel')}
      onDoNotAskAgainChange={setDoNotAskAgain}
      onConfirm={addMemo}
      onCancel={goOnWithout}
      onLearnMore={helpUrl ? () => openURL(helpUrl) : undefined}
    />
  )
}
