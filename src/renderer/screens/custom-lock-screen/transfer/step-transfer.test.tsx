// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, test } from 'vitest'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { addDevice, type Device, removeDevice } from '#renderer/shell/store/devices.slice.ts'
import { StepTransfer } from './step-transfer.tsx'

test('a device that was pulled out and is back leaves the ways on where they are', async () => {
  let ask = () => {}
  const isAsked = new Promise<void>(resolve => {
    ask = resolve
  })
  const scripted = plugInScriptedDevice(() => {
    ask()
    return new Promise(() => {}) // its user pulls the plug
  })
  const store = createStore()
  const device: Device = { deviceId: 'scripted-1', modelId: 'tavro', wired: true }
  store.dispatch(addDevice(device))
  render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">
        <StepTransfer
          result={{ rawResult: { hexData: '00' }, previewResult: { imageBase64DataUri: 'data:,' } }}
          deviceModelId="tavro"
          setStep={() => {}}
          onResult={() => {}}
          onExit={() => {}}
        />
      </SceneSurroundings>
    </Provider>,
  )
  await isAsked
  await act(async () => {
    scripted.unplug()
    store.dispatch(removeDevice(device))
  })
  await screen.findByText('Back')
  await act(async () => {
    scripted.plug()
    store.dispatch(addDevice({ ...device, deviceId: 'scripted-2' }))
  })
  expect(screen.getByText('Back')).toBeTruthy()
  expect(screen.getByText('Try again')).toBeTruthy()
})
