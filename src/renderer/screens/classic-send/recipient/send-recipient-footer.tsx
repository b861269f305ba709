import { getMainAccount } from '#core/accounts/account-parts.ts'
import { buildFamilyMemoPatch, readFamilyMemo } from '#core/coin-modules/family-memo.ts'
import { trimUnseen } from '#core/display/unseen-marks.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { AccountLike } from '#core/model/account.ts'
import { CheckBox } from '#design/older/buttons/check-box.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { MEMO_TAG_FAMILIES } from '#renderer/screens/flow-frame/memo-tag/memo-tag-families.ts'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import { hasHadMemo } from '#renderer/screens/send/flow/outgoing-payments.ts'
import { setShouldDisplayMemoTagInfo } from '#renderer/shell/store/settings/settings.slice.ts'
import { shouldDisplayMemoTagInfoSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import {
  isMemoTagBoxVisibleSelector,
  setMemoTagInfoDisplay,
} from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { SendStepProps } from '../dialog/send-steps.ts'
import { getFieldsForFamily } from '../family/blocking-fields.ts'
import { getFamilyPieces } from '../family/send-family-fields.tsx'

export type SendRecipientFooterProps = Pick<
  SendStepProps,
  | 't'
  | 'account'
  | 'parentAccount'
  | 'status'
  | 'bridgePending'
  | 'transitionTo'
  | 'transaction'
  | 'updateTransaction'
>

export function SendRecipientFooter({ account, ...props }: SendRecipientFooterProps) {
  const isReminderVisible = useAppSelector(isMemoTagBoxVisibleSelector)
  const hasMemoTags = useFeature('zvkMemoTag')?.enabled ?? false
  if (!account) return null
  if (isReminderVisible && hasMemoTags) return <ReminderAnswers {...props} />
  return <Continue {...props} account={account} hasMemoTags={hasMemoTags} />
}

type ContinueProps = SendRecipientFooterProps & { account: AccountLike; hasMemoTags: boolean }

function Continue(props: ContinueProps) {
  const { account, parentAccount, transaction, status, bridgePending, hasMemoTags } = props
  const dispatch = useAppDispatch()
  const isReminded = useAppSelector(shouldDisplayMemoTagInfoSelector)
  const family = getFamilyPieces(props)
  const blocking = [
    'recipient',
    'sender',
    ...getFieldsForFamily(
      getMainAccount(account, parentAccount),
      hasMemoTags,
      family?.sendRecipientFields,
    ),
  ]
  const canContinue =
    !!transaction &&
    !bridgePending &&
    !blocking.some(field => status.errors[field]) &&
    (family?.sendRecipientCanNext?.(status) ?? true)

  function goOn() {
    if (!transaction) return
    const { family, recipient } = transaction
    const typed = readFamilyMemo(transaction) ?? ''
    const memo = trimUnseen(typed)
    if (memo !== typed) {
      props.updateTransaction(latest => ({
        ...latest,
        ...buildFamilyMemoPatch(family, memo, undefined, latest),
      }))
    }
    const mayNeedMemo =
      hasMemoTags &&
      !memo &&
      MEMO_TAG_FAMILIES.includes(family) &&
      (isReminded || hasHadMemo(recipient, account, parentAccount))
    if (mayNeedMemo) dispatch(setMemoTagInfoDisplay({ isMemoTagBoxVisible: true }))
    else props.transitionTo('amount')
  }

  return (
    <StepContinueButton
      id="send-recipient-continue-button"
      isLoading={bridgePending}
      disabled={!canContinue}
      onClick={goOn}
    />
  )
}

function ReminderAnswers({ t, transitionTo }: Pick<SendStepProps, 't' | 'transitionTo'>) {
  const dispatch = useAppDispatch()
  const isReminded = useAppSelector(shouldDisplayMemoTagInfoSelector)

  function goOn() {
    dispatch(setMemoTagInfoDisplay({ isMemoTagBoxVisible: false }))
    transitionTo('amount')
  }

  return (
    <>
      <CheckBox
        isChecked={!isReminded}
        onChange={() => dispatch(setShouldDisplayMemoTagInfo(!isReminded))}
        label={t('send.info.needMemoTag.checkbox.label')}
      />
      <StepButton isSecondary onClick={goOn}>
        {t('send.info.needMemoTag.cta.not.addTag')}
      </StepButton>
      <StepButton
        onClick={() =>
          dispatch(
            setMemoTagInfoDisplay({ isMemoTagBoxVisible: false, forceAutoFocusOnMemoField: true }),
          )
        }
      >
        {t('send.info.needMemoTag.cta.addTag')}
      </StepButton>
    </>
  )
}
