import { useState } from 'react'
import { Button } from '../buttons/button.tsx'
import { InputField } from '../form/input-field.tsx'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { ModalBody } from '../modal/modal-body.tsx'
import { ModalFrame } from '../modal/modal-frame.tsx'
import { DeviceBlocker } from '../motion/device-blocker.ts'
import { SideDrawer, type SideDrawerProps } from './side-drawer.tsx'

type OpenerProps = SideDrawerProps & { label: string }

function Opener({ label, children = <Operations />, ...drawer }: OpenerProps) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Button outlineGrey onClick={() => setOpen(true)}>
        {label}
      </Button>
      <SideDrawer isOpen={isOpen} onRequestClose={() => setOpen(false)} {...drawer}>
        {children}
      </SideDrawer>
    </>
  )
}

const Operations = () => (
  <Box p={6} scroll tabIndex={0}>
    {Array.from({ length: 40 }, (_, index) => (
      <Text key={index.toString()} fontSize={4} mb={3}>
        Operation {index + 1}
      </Text>
    ))}
  </Box>
)

export const Headers = () => (
  <Box horizontal gap={16}>
    <Opener label="From the right" direction="left" title="Operation details" />
    <Opener label="From the left" title="Menu" />
    <Opener label="With back" direction="left" title="Currency" onRequestBack={() => {}} />
    <Opener label="Only a cross" direction="left" />
    <Opener label="Without a trap" direction="left" title="Sync" forceDisableFocusTrap />
    <Opener
      label="Own close button"
      direction="left"
      closeButtonComponent={({ onRequestClose }) => <Button onClick={onRequestClose}>Done</Button>}
    />
  </Box>
)

/** A drawer, a modal that it opens, and a device that may be busy. */
export function Layers() {
  const [isModalOpened, setModalOpened] = useState(false)
  const [isDeviceBusy, setDeviceBusy] = useState(false)
  return (
    <>
      <Opener label="Open drawer" direction="left" title="Account">
        <Box p={6} gap={16}>
          <input aria-label="Account name" defaultValue="Savings" />
          <Button primary onClick={() => setModalOpened(true)}>
            Remove account
          </Button>
          <label>
            <input
              type="checkbox"
              checked={isDeviceBusy}
              onChange={event => setDeviceBusy(event.target.checked)}
            />{' '}
            The device is busy
          </label>
          {isDeviceBusy && <DeviceBlocker />}
        </Box>
      </Opener>
      <ModalFrame
        centered
        width={380}
        isOpened={isModalOpened}
        onClose={() => setModalOpened(false)}
      >
        <ModalBody
          title="Remove account"
          onClose={() => setModalOpened(false)}
          render={() => <Text fontSize={4}>Its funds stay where they are.</Text>}
          renderFooter={() => <Button danger>Remove</Button>}
        />
      </ModalFrame>
    </>
  )
}

/** As when the wallet locks itself while a drawer is open. */
export function Replaced() {
  const [isLocked, setLocked] = useState(false)
  if (isLocked) return <InputField autoFocus aria-label="Password" />
  return (
    <SideDrawer isOpen direction="left" title="Account">
      <Button onClick={() => setLocked(true)}>Lock</Button>
    </SideDrawer>
  )
}
