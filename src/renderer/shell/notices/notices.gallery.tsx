import { Provider } from 'react-redux'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { ToastCard } from './toasts/toast-card.tsx'
import { ToastProvider, useToasts } from './toasts/toast-provider.tsx'
import { Toaster } from './toasts/toaster.tsx'
import { UpdaterBanner } from './updater/updater-banner.tsx'
import { UpdaterContext } from './updater/updater-provider.tsx'

const nothing = () => {}
const store = createStore()

export const Toasts = () => (
  <div className="flex w-400 flex-col gap-16">
    <ToastCard
      id="1"
      type="achievement"
      icon="info"
      title="Developer mode is on"
      text="The settings have a new tab with tools that you will hardly ever need"
      onDismiss={nothing}
    />
    <ToastCard id="2" icon="success" title="Saved" callback={nothing} onDismiss={nothing} />
    <ToastCard
      id="3,4"
      icon="info"
      title="You have 2 new messages"
      cta="See what is new"
      duration={10_000}
      dismissable={false}
      callback={nothing}
      onDismiss={nothing}
    />
  </div>
)

export const Corner = () => (
  <Provider store={store}>
    <ToastProvider>
      <PushButton />
      <Toaster />
    </ToastProvider>
  </Provider>
)

function PushButton() {
  const { toasts, pushToast } = useToasts()
  const push = () =>
    pushToast({ id: `${Math.random()}`, icon: 'info', title: `Toast ${toasts.length + 1}` })
  return <ActionButton onClick={push}>Push a toast</ActionButton>
}

const update = { version: '5.0.0', downloadProgress: 43, error: null }

export const Updates = () => (
  <Provider store={store}>
    <div className="flex flex-col gap-16">
      {['download-progress', 'check-success', 'error'].map(status => (
        <UpdaterContext
          key={status}
          value={{ ...update, status, setStatus: nothing, quitAndInstall: nothing }}
        >
          <UpdaterBanner />
        </UpdaterContext>
      ))}
    </div>
  </Provider>
)
