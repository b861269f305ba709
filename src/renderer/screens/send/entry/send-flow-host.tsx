import { useState } from 'react'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { GuardedModal } from '#renderer/shell/modals/guarded-modal.tsx'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { closeSendFlowDialog, sendFlowSelector } from './send-flow.slice.ts'

const SendFlowDialog = lazyPart(async () => ({
  default: (await import('./send-flow-dialog.tsx')).SendFlowDialog,
}))

/** Shows the newer send dialog whenever someone opens it. Mounted once, beside the screens. */
export function SendFlowHost() {
  const { isOpen, data } = useAppSelector(sendFlowSelector)
  const dispatch = useAppDispatch()
  const [opening, start] = useState({ data, key: 0 })
  if (opening.data !== data) start({ data, key: opening.key + 1 })
  function close() {
    dispatch(closeSendFlowDialog())
    data?.onClose?.()
  }
  // Gone at once when it closes, with whatever it does at the device.
  return (
    isOpen &&
    data && (
      <GuardedModal key={opening.key} name="the send flow" onClose={close}>
        <SendFlowDialog isOpen params={data.params} onClose={close} />
      </GuardedModal>
    )
  )
}
