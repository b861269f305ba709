import { type ReactNode, useState } from 'react'
import { Dialog, DialogBody, DialogContent } from '../../norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '../../norva/surfaces/dialog/dialog-header.tsx'
import { Button } from '../buttons/button.tsx'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { ModalBody, type ModalBodyProps } from './modal-body.tsx'
import { ModalFrame, type ModalFrameProps } from './modal-frame.tsx'

type OpenerProps = { label: string; frame?: Partial<ModalFrameProps> } & ModalBodyProps

function Opener({ label, frame, ...body }: OpenerProps) {
  const [isOpened, setOpened] = useState(false)
  const [hidings, setHidings] = useState(0)
  const close = () => setOpened(false)
  return (
    // The owner can be clicked itself, as a row of a table can.
    // biome-ignore lint/a11y: only a test of what reaches it
    <div onClick={() => setOpened(true)} data-hidings={hidings}>
      <Button outlineGrey>{label}</Button>
      <ModalFrame
        centered
        isOpened={isOpened}
        onClose={close}
        onHide={() => setHidings(count => count + 1)}
        {...frame}
      >
        <ModalBody title={label} onClose={close} {...body} />
      </ModalFrame>
    </div>
  )
}

const paragraphs = (count: number): ReactNode =>
  Array.from({ length: count }, (_, index) => (
    <Text key={index.toString()} as="p" fontSize={4} lineHeight="20px" mb={4}>
      {index + 1}. Nobody but you can move your funds, and nobody can bring them back. Keep your
      recovery phrase where only you find it.
    </Text>
  ))

const buttons = () => (
  <>
    <Button>Cancel</Button>
    <Button primary>Continue</Button>
  </>
)

export const Modals = () => (
  <Box horizontal gap={16}>
    <Opener label="Short" render={() => paragraphs(1)} renderFooter={buttons} />
    <Opener label="Long" render={() => paragraphs(20)} renderFooter={buttons} onBack={() => {}} />
    <Opener
      label="A title that has so much to tell that it needs a second line"
      frame={{ width: 380 }}
      render={() => paragraphs(1)}
      renderFooter={() => <Button primary>Understood</Button>}
    />
    <Opener label="Locked" frame={{ preventBackdropClick: true }} render={() => paragraphs(1)} />
    <Opener
      label="Wide, at the top"
      frame={{ centered: false, width: 900 }}
      render={() => paragraphs(3)}
    />
  </Box>
)

/** Each opens the other kind, so that the one on top must answer alone. */
export function WithDialogs() {
  const [layers, setLayers] = useState<string[]>([])
  const open = (layer: string) => () => setLayers([...layers, layer])
  const close = () => setLayers(layers => layers.slice(0, -1))
  const [first, second] = layers
  const modal = (isOpened: boolean, content: ReactNode) => (
    <ModalFrame centered isOpened={isOpened} onClose={close}>
      <ModalBody title="Modal" onClose={close} render={() => content} />
    </ModalFrame>
  )
  const dialog = (isOpen: boolean, content: ReactNode) => (
    <Dialog open={isOpen} onOpenChange={close}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader title="Dialog" onClose={close} />
        <DialogBody>{content}</DialogBody>
      </DialogContent>
    </Dialog>
  )
  return (
    <Box horizontal gap={16}>
      <Button outlineGrey onClick={open('modal')}>
        Modal first
      </Button>
      <Button outlineGrey onClick={open('dialog')}>
        Dialog first
      </Button>
      {modal(first === 'modal', <Button onClick={open('dialog')}>Open dialog</Button>)}
      {dialog(second === 'dialog', paragraphs(20))}
      {dialog(first === 'dialog', <Button onClick={open('modal')}>Open modal</Button>)}
      {modal(second === 'modal', paragraphs(20))}
    </Box>
  )
}
