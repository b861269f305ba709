import { useEffect, useEffectEvent, useState } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { LANGUAGES } from '#renderer/shell/i18n/languages.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { languageSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  checkSoftware,
  releaseDevice,
  type SoftwareCheckEvent,
  type SoftwareOffers,
} from './check-software.ts'

export type SoftwareCheckPhase =
  | { name: 'checking'; isAllowRequested?: boolean; isLocked?: boolean }
  | { name: 'failed'; error: Error }
  /** The user chooses what the device gets before it goes on. */
  | { name: 'update' | 'language'; offers: SoftwareOffers }
  | { name: 'releasing' }
  | { name: 'over' }

const begin: SoftwareCheckPhase = { name: 'checking' }

type Options = {
  device: Device | null
  isWanted: boolean
  /** A drawer updates the device, or gives it another language. */
  isInUse: boolean
  onGenuine(): void
}

export type SoftwareCheck = {
  phase: SoftwareCheckPhase
  /** The device is needed for it alone. */
  isRunning: boolean
  restart(): void
  /** The user has answered the offer, or wants nothing of it. */
  goOn(): void
}

/** Runs by itself while it is wanted, and anew for a device that was away. */
export function useSoftwareCheck(options: Options): SoftwareCheck {
  const { device, isWanted, isInUse, onGenuine } = options
  const [phase, setPhase] = useState(begin)
  const { deviceSupport } = LANGUAGES[useAppSelector(languageSelector)]
  const deviceId = device?.deviceId
  const job = getJob(phase, isWanted)

  const run = useEffectEvent((target: { deviceId: string }) =>
    job === 'release'
      ? releaseDevice(target).subscribe({ complete: () => setPhase({ name: 'over' }), error: fail })
      : checkSoftware(target, deviceSupport?.label).subscribe({ next: tell, error: fail }),
  )
  const fail = (error: unknown) => setPhase({ name: 'failed', error: toError(error) })

  function tell(event: SoftwareCheckEvent) {
    if (event.type === 'genuine') onGenuine()
    if (event.type === 'checked') return setPhase(chooseOffer(event.offers))
    setPhase({
      name: 'checking',
      isAllowRequested: event.type === 'device-permission-requested',
      isLocked: event.type === 'lockedDevice',
    })
  }

  useEffect(() => {
    if (!job || deviceId === undefined) return
    const running = run({ deviceId })
    return () => running.unsubscribe()
  }, [job, deviceId])

  // An update restarts the device. Otherwise what comes next may be another one.
  const hasOffer = phase.name === 'update' || phase.name === 'language'
  const reset = useEffectEvent(() => !(hasOffer && isInUse) && setPhase(begin))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another connection begins anew
  useEffect(() => () => void reset(), [deviceId])

  return {
    phase,
    isRunning: job !== undefined,
    restart: () => setPhase(begin),
    goOn: () =>
      setPhase(
        phase.name === 'update' && phase.offers.canSpeakLanguage
          ? { ...phase, name: 'language' }
          : { name: 'releasing' },
      ),
  }
}

function getJob({ name }: SoftwareCheckPhase, isWanted: boolean) {
  if (name === 'releasing') return 'release'
  return isWanted && name === 'checking' ? 'check' : undefined
}

function chooseOffer(offers: SoftwareOffers): SoftwareCheckPhase {
  if (offers.firmware || offers.isUpdateUnfinished) return { name: 'update', offers }
  return offers.canSpeakLanguage ? { name: 'language', offers } : { name: 'releasing' }
}
