import { type ReactNode, useState } from 'react'
import { ActionButton } from '../../controls/action-button.tsx'
import {
  Dialog,
  DialogBody,
  DialogBodyStickyContent,
  DialogContent,
  DialogFooter,
} from './dialog.tsx'
import { DialogHeader, type DialogHeaderProps } from './dialog-header.tsx'

type OpenerProps = DialogHeaderProps & {
  label: string
  height?: 'fit' | 'fixed'
  body: ReactNode
  footer?: ReactNode
}

function Opener({ label, height, body, footer, ...header }: OpenerProps) {
  const [isOpen, setOpen] = useState(false)
  const [data, setData] = useState<ReactNode>()
  function close() {
    setOpen(false)
    setData(undefined)
  }
  return (
    <>
      <ActionButton
        appearance="gray"
        size="sm"
        onClick={() => {
          setOpen(true)
          setData(body)
        }}
      >
        {label}
      </ActionButton>
      <Dialog open={isOpen} height={height} onOpenChange={close}>
        <DialogContent aria-describedby={undefined}>
          <DialogHeader title={label} onClose={close} {...header} />
          <DialogBody>{data}</DialogBody>
          {footer && <DialogFooter>{footer}</DialogFooter>}
        </DialogContent>
      </Dialog>
    </>
  )
}

const rows = (count: number) =>
  Array.from({ length: count }, (_, index) => (
    <p key={index.toString()} className="py-12 body-2">
      Account {index + 1}
    </p>
  ))

export const Dialogs = () => (
  <div className="flex flex-wrap gap-16">
    <Opener label="Short" body={rows(1)} />
    <Opener
      label="Long"
      body={
        <>
          <DialogBodyStickyContent className="body-2-semi-bold">
            20 accounts
          </DialogBodyStickyContent>
          {rows(20)}
        </>
      }
      footer={<ActionButton isFull>Continue</ActionButton>}
    />
    <Opener label="Fixed" height="fixed" body={rows(1)} onBack={() => {}} />
    <Opener
      label="Expanded"
      density="expanded"
      title="Choose the account that gets the money"
      description="You can change it later."
      body={rows(3)}
      onBack={() => {}}
    />
    <Opener label="Dialog above" body={<Opener label="Another one" body={rows(1)} />} />
  </div>
)
