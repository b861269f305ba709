import { getDeviceModel } from '#core/device-models/device-model.ts'
import type { DeviceScreen } from '#device/transports/emulator-protocol.ts'
import type { DeviceState } from './device-state.ts'
import { showSetUp } from './system/set-up-life.ts'

export type ShownOnScreen = DeviceScreen['shown']

/** What the device shows to whoever sits in front of it. */
export function describeScreen(
  state: DeviceState,
  question: DeviceScreen['question'],
): ShownOnScreen {
  const { model, name, plugged, locked, mode, running } = state
  if (!plugged) return show('')
  if (locked) return show('Locked', [], [{ label: 'Enter PIN', action: 'unlock' }])
  if (question) {
    return show(question.title, question.lines, [
      { label: 'Refuse', action: 'refuse' },
      { label: 'Approve', action: 'approve' },
    ])
  }
  if (mode === 'installer') return show('Installing', ['Keep the device plugged in.'])
  if (mode === 'bootloader') return show('Bootloader', ['The wallet can repair the device.'])
  if (running) return show(running.app.name, ['The app is ready.'])
  return showSetUp(state) ?? show(name || getDeviceModel(model).productName, ['Ready'])
}

function show(
  title: string,
  lines: string[] = [],
  buttons: ShownOnScreen['buttons'] = [],
): ShownOnScreen {
  return { title, lines, buttons }
}
