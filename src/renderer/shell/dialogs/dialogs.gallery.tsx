import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { Box } from '#design/older/layout/box.tsx'
import { ErrorModal } from '#renderer/shell/modals/error-modal.tsx'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { CollapsibleSection } from './collapsible-section.tsx'
import { ConfirmModal } from './confirm-modal.tsx'
import { FirmwareUpdateProgressStep } from './firmware-update-progress-step.tsx'
import { SelectableAccountList } from './selectable-account-list.tsx'

type Action = Parameters<ReturnType<typeof createStore>['dispatch']>[0]

function InStore({ action, children }: { action?: Action; children: ReactNode }) {
  const [store] = useState(() => {
    const store = createStore()
    if (action) store.dispatch(action)
    return store
  })
  return <Provider store={store}>{children}</Provider>
}

const nothing = () => {}

export const Confirm = () => (
  <InStore>
    <ConfirmModal
      isOpened
      isDanger
      analyticsName="Gallery"
      title="Reset the wallet?"
      desc="All accounts leave this computer. Your assets stay on the device."
      confirmText="Reset"
      onConfirm={nothing}
      onReject={nothing}
      onClose={nothing}
    />
  </InStore>
)

export const Failure = () => (
  <InStore>
    <ErrorModal
      isOpened
      error={Object.assign(new Error(), { name: 'NetworkDown' })}
      onRetry={nothing}
      onClose={nothing}
    />
  </InStore>
)

const token = { id: 'ethereum/erc20/test', name: 'Test token' }

export const HideToken = () => (
  <InStore action={openModal('MODAL_HIDE_TOKEN', { token })}>
    <ModalHost />
  </InStore>
)

export const BridgeSunset = () => (
  <InStore action={openModal('MODAL_BRIDGE_SUNSET', { appName: 'Swapster', origin: 'swapster' })}>
    <ModalHost />
  </InStore>
)

export const SetPassword = () => (
  <InStore action={openModal('MODAL_PASSWORD')}>
    <ModalHost />
  </InStore>
)

export const AnimationDebugger = () => (
  <InStore action={openModal('MODAL_LOTTIE_DEBUGGER')}>
    <ModalHost />
  </InStore>
)

const accounts = ['0x1', '0x2'].map((address, index) =>
  makeTestAccount(address, { index, balance: new BigNumber('1234567890000000000') }),
)

export const ListPieces = () => {
  const [names, setNames] = useState<Record<string, string>>({})
  const [isOpen, setOpen] = useState(true)
  return (
    <InStore>
      <Box gap={24} maxWidth={500}>
        <SelectableAccountList
          title="New accounts"
          accounts={accounts}
          checkedIds={[accounts[0]?.id ?? '']}
          editedNames={names}
          setAccountName={({ id }, name) => setNames({ ...names, [id]: name })}
          onToggleAccount={nothing}
          onSelectAll={nothing}
          onUnselectAll={nothing}
        />
        <CollapsibleSection title="Connections" opened={isOpen} onOpen={setOpen}>
          <Box>Prices: reached</Box>
        </CollapsibleSection>
        <FirmwareUpdateProgressStep
          isInstalling
          progress={0.42}
          current={1}
          total={3}
          deviceModelId="tavro"
        />
      </Box>
    </InStore>
  )
}
