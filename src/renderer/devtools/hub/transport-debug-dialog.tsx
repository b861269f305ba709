import { useState } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { EnvelopeRow } from './envelope-row.tsx'
import type { HubPanelProps } from './hub-panel.tsx'

type Props = HubPanelProps & { isOpen: boolean; onClose(): void }

export function TransportDebugDialog(props: Props) {
  const { transport, role, target, setTarget, isOpen, onClose } = props
  const { history, origin } = transport.getState()
  const [kind, setKind] = useState('debug')
  const [message, setMessage] = useState('')
  const [failure, setFailure] = useState('')

  function send() {
    try {
      transport.send(kind, message, target)
      setFailure('')
    } catch (thrown) {
      setFailure(toError(thrown).message)
    }
  }

  return (
    <Dialog height="fixed" open={isOpen} onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader
          title="Transport Debug"
          description="Debug transport connection"
          onClose={onClose}
        />
        <DialogBody>
          {history.map(envelope => (
            <EnvelopeRow key={envelope.id} envelope={envelope} isOwn={envelope.origin === origin} />
          ))}
        </DialogBody>
        <DialogFooter className="flex flex-col gap-8">
          <div className="grid w-full grid-cols-[minmax(0,1fr)_minmax(0,1fr)_auto] items-end gap-8">
            <TextInput label="Kind" value={kind} onChange={event => setKind(event.target.value)} />
            <TextInput
              label="Debug Input"
              value={message}
              onChange={event => setMessage(event.target.value)}
            />
            <ActionButton size="sm" onClick={send}>
              Send
            </ActionButton>
          </div>
          {failure && <p className="body-3 text-error">{failure}</p>}
          {role === 'tool' && target !== undefined && setTarget && (
            <>
              <p className="body-3">Change target manually</p>
              <TextInput
                label="Target"
                value={target}
                onChange={event => setTarget(event.target.value)}
              />
            </>
          )}
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
