import { useEffect, useReducer, useState } from 'react'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { firstMachine, reduceMachine } from './machine.ts'
import { type MachineConfig, startService } from './services.ts'

/** Sets a device up as the wallet would, step by step, for people who watch. */
export function useOnboardingMachine() {
  const device = useAppSelector(getCurrentDevice)
  const [machine, send] = useReducer(reduceMachine, firstMachine)
  const [config, setConfig] = useState<MachineConfig>({ checksSoftware: true, update: 'device' })
  const { state } = machine

  // Where the device goes away for a moment, the machine stays with it.
  const [target, setTarget] = useState<typeof device>(null)
  useEffect(() => {
    if (target) return startService(state, target, config, send)
  }, [state, target, config])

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
    reset() {
      setTarget(null)
      send('RESET')
    },
  }
}
