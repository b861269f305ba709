import { useEffect, useReducer, useState } from 'react'
import { getDeviceMode } from '#device/firmware/device-restart.ts'
import { openFirmwareUpdate } from '#renderer/screens/firmware/open-firmware-update.tsx'
import { useKeepScreenAwake } from '#renderer/shell/bridge/use-keep-screen-awake.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { firstMachine, reduceMachine } from './machine.ts'
import { type MachineConfig, startService } from './services.ts'

const DELEGATED = 'checks.firmwareUpdateDelegated'

/** Sets a device up as the wallet would, step by step, for people who watch. */
export function useOnboardingMachine() {
  const device = useAppSelector(getCurrentDevice)
  const [machine, send] = useReducer(reduceMachine, firstMachine)
  const [config, setConfig] = useState<MachineConfig>({ checksSoftware: true, update: 'device' })
  const { state, context } = machine
  const { deviceInfo, firmware = null } = context

  // Where the device goes away for a moment, the machine stays with it.
  const [target, setTarget] = useState(device)
  useEffect(() => {
    if (target) return startService(state, target, config, send)
  }, [state, target, config])

  useKeepScreenAwake(state === DELEGATED)
  useEffect(() => {
    if (state !== DELEGATED || !target || !deviceInfo) return
    // An offer that a developer has made up has nothing to install.
    if (!firmware && getDeviceMode(deviceInfo) === 'system')
      return send({ type: 'FIRMWARE_UPDATE_FLOW_CLOSED' })
    let isLeft = false
    openFirmwareUpdate({
      device: target,
      deviceInfo,
      firmware,
      installed: [],
      withAppsToReinstall: false,
      onDrawerClose() {
        if (isLeft) return
        setDrawer()
        send({ type: 'FIRMWARE_UPDATE_FLOW_CLOSED' })
      },
    })
    return () => {
      isLeft = true
      setDrawer()
    }
  }, [state, target, deviceInfo, firmware])

  return {
    machine,
    device: target ?? device,
    config,
    setConfig,
    send,
    canConnect: state === 'idle' && device !== null,
    connect() {
      setTarget(device)
      send({ type: 'SESSION_READY' })
    },
    reset: () => send('RESET'),
  }
}
