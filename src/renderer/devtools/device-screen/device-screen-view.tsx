import { useEffect, useState } from 'react'
import { ChevronDown, ChevronUp, TalisoDevices } from '#design/norva/icons/icon-set.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { DeviceInformation } from './device-information.tsx'
import type { DeviceScreenApi } from './device-screen-api.ts'
import { DeviceScreenButtons } from './device-screen-buttons.tsx'
import { DeviceScreenImage } from './device-screen-image.tsx'
import { type DeviceScreenModel, getDeviceScreenModel } from './device-screen-models.ts'
import { type DeviceScreenState, type ScreenInput, startScreenCapture } from './screen-capture.ts'

export type ScreenLayout = { floating?: boolean; defaultCollapsed?: boolean }

type Props = ScreenLayout & {
  api: DeviceScreenApi
  deviceType: string
  firmwareVersion: string | undefined
}

export function DeviceScreenView(props: Props) {
  const { api, deviceType, firmwareVersion, floating = false, defaultCollapsed = false } = props
  const [isCollapsed, setCollapsed] = useState(defaultCollapsed)
  const model = getDeviceScreenModel(deviceType)
  if (!floating) {
    return (
      <div data-testid="container_device-screen" className="mx-auto w-full max-w-[420px]">
        <Body api={api} model={model} />
      </div>
    )
  }
  const Chevron = isCollapsed ? ChevronUp : ChevronDown
  return (
    <section className="fixed end-16 bottom-16 z-dialog-overlay flex max-h-[80vh] w-[280px] flex-col gap-12 overflow-y-auto rounded-md border border-muted bg-surface p-12 text-base shadow-lg">
      <button
        type="button"
        aria-expanded={!isCollapsed}
        onClick={() => setCollapsed(!isCollapsed)}
        className="flex cursor-pointer items-center gap-8 rounded-xs body-3-semi-bold outline-focus focus-visible:outline-2"
      >
        <span className="grow text-start">
          {[model.label, firmwareVersion].filter(Boolean).join(' - ')}
        </span>
        <Chevron size={16} />
      </button>
      {!isCollapsed && <Body api={api} model={model} />}
    </section>
  )
}

/** Asks for the screen as long as it is there. */
function Body({ api, model }: { api: DeviceScreenApi; model: DeviceScreenModel }) {
  const [state, setState] = useState<DeviceScreenState>({ kind: 'loading' })
  const [input, setInput] = useState<ScreenInput>()
  useEffect(() => {
    const { input, stop } = startScreenCapture(api, setState)
    setInput(input)
    return stop
  }, [api])

  switch (state.kind) {
    case 'loading':
      return <Placeholder {...model} />
    case 'error':
      return <Banner appearance="error" title="Screen unavailable" description={state.message} />
    case 'os-info':
      return (
        <div className="flex flex-col gap-12">
          <DeviceInformation
            device={state.device}
            openApp={model.imitra ? api.openApp : undefined}
          />
          {!model.imitra && (
            <Banner
              data-testid="banner_device-screen-no-emulator"
              title="No screen to capture"
              description={`Imitra has no emulator for the ${model.label}, so this device is mocked all the way through and has no screen.`}
            />
          )}
        </div>
      )
    case 'image':
      return (
        <div className="flex flex-col gap-12">
          <DeviceScreenImage src={state.src} onTouch={model.touch ? input?.touch : undefined} />
          {!model.touch && input && <DeviceScreenButtons onPress={input.pressButton} />}
        </div>
      )
  }
}

const Placeholder = ({ screenWidth, screenHeight, lightScreen }: DeviceScreenModel) => (
  <div
    data-testid="placeholder_device-screen-loading"
    style={{ aspectRatio: `${screenWidth} / ${screenHeight}` }}
    className={`flex w-full items-center justify-center rounded-sm ${lightScreen ? 'bg-white text-black' : 'bg-black text-white'}`}
  >
    <TalisoDevices size={32} className="animate-pulse opacity-60" />
  </div>
)
