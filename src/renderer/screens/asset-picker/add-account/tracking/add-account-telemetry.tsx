import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { modularDialogSourceSelector } from '#renderer/screens/asset-picker/dialog/modular-dialog.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  ADD_ACCOUNT_EVENTS,
  ADD_ACCOUNT_FLOW_NAME,
  type AddAccountEvent,
  type AddAccountPage,
} from './add-account-events.ts'

type Properties = Record<string, unknown>

export const AddAccountPageTracker = ({
  page,
  ...properties
}: Properties & { page: AddAccountPage }) => (
  <TrackPage
    category={page}
    flow={ADD_ACCOUNT_FLOW_NAME}
    source={useAppSelector(modularDialogSourceSelector)}
    {...properties}
  />
)

export function trackAddAccountEvent(event: AddAccountEvent, properties: Properties = {}): void {
  void track(event, properties)
}

/** Buttons are named by what they do. */
export function trackAddAccountButton(button: string, page: AddAccountPage): void {
  const event = ADD_ACCOUNT_EVENTS.ADD_ACCOUNT_BUTTON_CLICKED
  trackAddAccountEvent(event, { button, page, flow: ADD_ACCOUNT_FLOW_NAME })
}
