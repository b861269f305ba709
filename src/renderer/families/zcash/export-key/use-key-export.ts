import { useState } from 'react'
import { deriveShieldedAddress, getFullViewingKey } from '#coins/zcash/bridge/account-keys.ts'
import { EARLIEST_BIRTHDAY } from '#coins/zcash/private-info.ts'
import { track } from '#core/analytics/track.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { classifyEnableFailure, recordFirstSyncStart } from '../private-balance/first-sync.ts'
import { updatePrivateInfo, useShieldedSync } from '../private-balance/use-shielded-sync.ts'

export type ExportStepId = 'birthday' | 'ufvk' | 'device' | 'confirmation'

const flow = { flow: 'exportUfvk', currency: 'zcash' }
const nothingExported = { ufvk: '', shieldedAddress: null as string | null }

/** By account: who closes the dialog to look for the device finds the chosen day again. */
const chosenBirthdays = new Map<string, string>()

/** What the steps of the dialog share. */
export function useKeyExport(account: Account, onClose: () => void) {
  const dispatch = useAppDispatch()
  const { startShieldedSync } = useShieldedSync(account)
  const today = toDateText(new Date())
  const [stepId, setStepId] = useState<ExportStepId>('birthday')
  const [birthday, changeBirthday] = useState(() => chosenBirthdays.get(account.id) ?? today)
  const [exported, setExported] = useState(nothingExported)
  const [error, setError] = useState<Error | null>(null)

  function setBirthday(chosen: string) {
    changeBirthday(chosen)
    if (isBirthday(chosen, today)) chosenBirthdays.set(account.id, chosen)
  }

  function fail(thrown: unknown) {
    const failure = toError(thrown)
    if (isErrorNamed(failure, 'UserRefusedOnDevice')) appLogger.critical(failure)
    countFailure(failure)
    setExported(nothingExported)
    setError(failure)
  }

  return {
    ...exported,
    stepId,
    goTo: setStepId,
    birthday,
    setBirthday,
    isBirthdayValid: isBirthday(birthday, today),
    syncFromZero: birthday === EARLIEST_BIRTHDAY,
    toggleSyncFromZero: (fromZero: boolean) => setBirthday(fromZero ? EARLIEST_BIRTHDAY : today),
    error,
    retry() {
      setError(null)
      setExported(nothingExported)
      setStepId('birthday')
    },

    async exportKey(deviceId: string) {
      try {
        const { viewKey: ufvk } = await getFullViewingKey(account, { deviceId })
        setExported({ ufvk, shieldedAddress: await findAddress(account, ufvk) })
        setStepId('confirmation')
      } catch (thrown) {
        fail(thrown)
      }
    },

    enable(startSyncNow: boolean) {
      dispatch(updatePrivateInfo(account, { syncState: 'ready', birthday, ...exported }))
      const syncFromZero = birthday === EARLIEST_BIRTHDAY
      void track('zcash_private_balance_enabled', { ...flow, syncFromZero, startSyncNow })
      recordFirstSyncStart(account.id)
      if (startSyncNow) void startShieldedSync()
      onClose()
    },
  }
}

export type KeyExport = ReturnType<typeof useKeyExport>

export function countFailure(failure: Error): void {
  const reason = classifyEnableFailure(failure)
  void track('zcash_private_balance_enable_failed', { ...flow, reason })
}

/** The balance can be read without it; only receiving needs it. */
async function findAddress(account: Account, ufvk: string): Promise<string | null> {
  try {
    return await deriveShieldedAddress(account, ufvk)
  } catch (error) {
    log('zcash', `Failed to derive shielded address: ${toError(error).message}`)
    return null
  }
}

const isBirthday = (text: string, today: string) =>
  !Number.isNaN(Date.parse(text)) && text >= EARLIEST_BIRTHDAY && text <= today

/** "YYYY-MM-DD" where the user is. */
function toDateText(date: Date): string {
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()]
  return parts.map(part => String(part).padStart(2, '0')).join('-')
}
