import type { ComponentProps } from 'react'
import {
  type ContactAddressFlowState,
  isAddressEntered,
} from '#packages/contacts/flow-contacts/address-flow.ts'
import { AddressEntryStepView } from './address-entry-step.tsx'
import { AddressNamingStep } from './address-naming-step.tsx'
import { AddressReviewStep } from './address-review-step.tsx'

type AddressFlowStepContentProps = { state: ContactAddressFlowState } & Omit<
  ComponentProps<typeof AddressEntryStepView>,
  'addressEntry' | 'addressLabel' | 'isDone'
> &
  Pick<ComponentProps<typeof AddressNamingStep>, 'onContinueFromName'> &
  Pick<ComponentProps<typeof AddressReviewStep>, 'onContinueFromReview'>

/**
 * The steps in which the user enters something. The host shows the others: the choice of a network,
 * the device and the success.
 */
export function AddressFlowStepContent({
  state,
  onContinueFromName,
  onContinueFromReview,
  ...entryStep
}: AddressFlowStepContentProps) {
  const { status, addressEntry, addressLabel, entryMode, displayContext } = state
  const entered = { addressEntry, addressLabel }
  if (status === 'enteringAddress')
    return <AddressEntryStepView {...entryStep} {...entered} isDone={isAddressEntered(state)} />
  if (status === 'namingAddress') {
    return (
      <AddressNamingStep
        address={(entryMode === 'mad' && addressEntry.resolvedAddress) || undefined}
        addressLabel={addressLabel}
        onAddressLabelChange={entryStep.onAddressLabelChange}
        onContinueFromName={onContinueFromName}
      />
    )
  }
  if (status !== 'reviewingAddress' || entryMode !== 'prefilled' || !displayContext) return null
  return (
    <AddressReviewStep
      {...entered}
      displayContext={displayContext}
      onContinueFromReview={onContinueFromReview}
    />
  )
}
