import { useEffect, useState } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { getAvailableLanguagesDevice } from '#device/firmware/language-pack.ts'

type AvailableLanguages = {
  /** Labels as the device's own table has them. */
  availableLanguages: string[]
  loaded: boolean
  error: Error | null
}

const nothingYet: AvailableLanguages = { availableLanguages: [], loaded: false, error: null }

/** The languages that a device can have with its firmware. */
export function useAvailableLanguagesForDevice(
  deviceInfo: DeviceInfo | null | undefined,
): AvailableLanguages {
  const [state, setState] = useState(nothingYet)
  useEffect(() => {
    setState(nothingYet)
    if (!deviceInfo) return
    let isLeft = false
    getAvailableLanguagesDevice(deviceInfo)
      .then(
        availableLanguages => ({ availableLanguages, loaded: true, error: null }),
        thrown => ({ availableLanguages: [], loaded: true, error: toError(thrown) }),
      )
      .then(answer => isLeft || setState(answer))
    return () => {
      isLeft = true
    }
  }, [deviceInfo])
  return state
}
