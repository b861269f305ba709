import { Provider } from 'react-redux'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { NetworkTroubleshootTable } from './network-troubleshoot-table.tsx'

const store = createStore()
store.dispatch(openModal('MODAL_RELEASE_NOTES'))

export const ReleaseNotes = () => (
  <Provider store={store}>
    <ModalHost />
  </Provider>
)

export const NetworkCheck = () => (
  <NetworkTroubleshootTable
    state={[
      { title: 'a', translationKey: 'common.search', status: 'success' },
      { title: 'b', translationKey: 'common.copy', status: 'error', error: 'timeout' },
      { title: 'c', translationKey: 'common.memo', status: 'running' },
    ]}
  />
)
