import { useEffect, useState } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { CameraView } from '#renderer/screens/flow-frame/recipient/qr-code-reader.tsx'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../flow/flow-context.tsx'
import { useFlowSession } from '../flow/session/flow-session.ts'
import { useFlowProperties } from '../flow/session/use-flow-properties.ts'
import { useSelfTransferTarget } from './pieces/use-self-transfer-target.ts'
import { RecipientStepBody } from './step/recipient-step-body.tsx'
import {
  type ChosenAddress,
  type RecipientScreenProps,
  useRecipientStep,
} from './step/use-recipient-step.ts'

/** The screen of `RECIPIENT`. */
export function RecipientStep() {
  const { state, uiConfig, recipientSearch } = useSendFlowState()
  const { account, parentAccount } = state.account
  const chooseRecipient = useChooseRecipient()
  const fillIn = useFillIn()
  if (!account) return null
  if (recipientSearch.isScannerOpen) return <Scanner onRead={text => fillIn(text, 'qr code')} />
  return (
    <RecipientScreen
      account={account}
      parentAccount={parentAccount}
      currency={state.account.currency ?? getAccountCurrency(account)}
      recipientSupportsDomain={uiConfig.recipientSupportsDomain}
      onAddressSelected={chooseRecipient}
      onContactPicked={address => fillIn(address, 'contact')}
      onRecentPicked={address => fillIn(address, 'recent')}
    />
  )
}

function RecipientScreen(props: RecipientScreenProps) {
  const step = useRecipientStep(props)
  const properties = useFlowProperties()
  const contactsCount = step.contactsOnNetwork.length
  return (
    <>
      <TrackPage
        category="Modal send - step recipient"
        {...properties}
        hasContacts={contactsCount > 0}
        contactsCount={contactsCount}
      />
      <RecipientStepBody {...step} />
    </>
  )
}

function useChooseRecipient() {
  const { t } = useTranslation()
  const { recipient } = useSendFlowState().state
  const { transaction, setRecipientSearch } = useSendFlowActions()
  const { navigation } = useSendFlowNavigation()
  const target = useSelfTransferTarget()
  return ({ goOn, memo = recipient?.memo, ...chosen }: ChosenAddress) => {
    const isSelfTransfer = target?.address.toLowerCase() === chosen.address.toLowerCase()
    transaction.setRecipient({
      ...chosen,
      memo,
      isSelfTransfer,
      displayLabel:
        target && isSelfTransfer ? t(`newSendFlow.${target.translationKey}.label`) : undefined,
    })
    const { requestedAmount: amount } = chosen
    const isNewRequest = !!amount && !recipient?.requestedAmount?.eq(amount)
    if (isNewRequest)
      transaction.updateTransaction(latest => ({ ...latest, amount, useAllAmount: false }))
    if (!goOn) return
    setRecipientSearch({ isMemoWanted: false })
    navigation.goToNextStep()
  }
}

/** Enters the recipient for the user. Analytics learn how, until the user changes the text. */
function useFillIn() {
  const { text } = useSendFlowState().recipientSearch
  const { setRecipientSearch } = useSendFlowActions()
  const { setInputMethod } = useFlowSession()
  const [filled, setFilled] = useState({ text: '', method: 'manual' })
  const method = filled.text === text ? filled.method : 'manual'
  useEffect(() => setInputMethod(method), [method, setInputMethod])
  return (text: string, method: string) => {
    setFilled({ text, method })
    setRecipientSearch({ text, isScannerOpen: false, selectedContactId: undefined })
  }
}

/** Reads the recipient with the camera, or a whole payment link. */
const Scanner = ({ onRead }: { onRead(text: string): void }) => (
  <DialogBody>
    <CameraView onPick={onRead} />
  </DialogBody>
)
