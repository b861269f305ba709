import { Provider } from 'react-redux'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'

const store = createStore()
store.dispatch(openModal('MODAL_RESTOVA_DISCOVER'))

export const DiscoverRestova = () => (
  <Provider store={store}>
    <ModalHost />
  </Provider>
)
