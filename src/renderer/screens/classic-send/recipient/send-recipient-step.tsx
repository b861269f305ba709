import { TrackPage } from '#core/analytics/track-components.tsx'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { isMemoTagBoxVisibleSelector } from '#renderer/shell/store/ui.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { SendStepProps } from '../dialog/send-steps.ts'
import { MemoTagReminder } from './memo-tag-reminder.tsx'
import { RecipientContent } from './recipient-content.tsx'

export function SendRecipientStep(props: SendStepProps) {
  const { account, currencyName } = props
  const isReminderVisible = useAppSelector(isMemoTagBoxVisibleSelector)
  const hasMemoTags = useFeature('zvkMemoTag')?.enabled
  if (!account) return null
  return (
    <>
      <TrackPage category="Send Flow" name="Step Recipient" currencyName={currencyName} />
      {isReminderVisible && hasMemoTags ? (
        <MemoTagReminder />
      ) : (
        <RecipientContent {...props} account={account} />
      )}
    </>
  )
}
