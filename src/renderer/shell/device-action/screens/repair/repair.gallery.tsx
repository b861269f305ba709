import { useState } from 'react'
import { Provider } from 'react-redux'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { RepairModal, type RepairModalProps } from './repair-modal.tsx'

const Repair = (props: Partial<RepairModalProps>) => {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <RepairModal isOpened cancellable analyticsName="Gallery" onReject={() => {}} {...props} />
    </Provider>
  )
}

export const Offer = () => <Repair repair={() => {}} enableSomethingElseChoice />

export const Running = () => <Repair isLoading isAlreadyBootloader progress={0.42} />

export const Failed = () => (
  <Repair
    isLoading
    isAlreadyBootloader
    error={Object.assign(new Error(), { name: 'CantOpenDevice' })}
  />
)
