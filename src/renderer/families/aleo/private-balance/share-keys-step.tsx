import { useRef, useState } from 'react'
import { createAleoResources } from '#coins/aleo/account.ts'
import { readViewKey } from '#coins/aleo/bridge/read-view-key.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { useKeepScreenAwake } from '#renderer/shell/bridge/use-keep-screen-awake.ts'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { useWhenGone } from '#renderer/shell/modals/use-when-gone.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useFirstSearches } from './use-private-sync.ts'

type Props = { accounts: Account[]; close(): void }
/** What the user has said on the device, by account. */
type Answers = Partial<Record<string, 'yes' | 'no'>>

/** Asks for one key after the other. A refusal concerns only its own account. */
export function ShareKeysStep({ accounts, close }: Props) {
  const dispatch = useAppDispatch()
  const startSearch = useFirstSearches()
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  const [state, setState] = useState<'open' | 'asking' | Error>('open')
  const [answers, setAnswers] = useState<Answers>({})
  const isGone = useRef(false)
  useWhenGone(() => {
    isGone.current = true
  })
  useKeepScreenAwake(true)

  async function readKeys(deviceId: string) {
    setState('asking')
    const given = { ...answers }
    try {
      for (const account of accounts.filter(({ id }) => !given[id])) {
        const viewKey = await askForKey(account, deviceId)
        // Who has closed the dialog shares nothing more, though the device still asks.
        if (isGone.current) return
        given[account.id] = viewKey ? 'yes' : 'no'
        setAnswers({ ...given })
        if (!viewKey) continue
        const aleoResources = createAleoResources(viewKey)
        dispatch(updateAccountWithUpdater(account.id, latest => ({ ...latest, aleoResources })))
        void startSearch(account.id)
      }
      if (!Object.values(given).includes('yes')) throw new UserRefusedOnDevice()
      close()
    } catch (error) {
      setState(toError(error))
    }
  }

  function retry() {
    // Only who has said no to all of them is asked for all again.
    if (isErrorNamed(state, 'UserRefusedOnDevice')) setAnswers({})
    setState('open')
  }

  if (state instanceof Error) return <ErrorDisplay error={state} withExportLogs onRetry={retry} />
  return state === 'open' ? (
    <DeviceActionScreen
      action={action}
      request={{ account: accounts[0] }}
      onResult={({ device }) => void readKeys(device?.deviceId ?? '')}
    />
  ) : (
    <Confirmation accounts={accounts} answers={answers} />
  )
}

/** Nothing when the user says no. */
async function askForKey(account: Account, deviceId: string): Promise<string | undefined> {
  try {
    return await readViewKey(account, deviceId)
  } catch (error) {
    if (isErrorNamed(error, 'UserRefusedOnDevice')) return undefined
    throw error
  }
}

function Confirmation({ accounts, answers }: { accounts: Account[]; answers: Answers }) {
  const { t } = useTranslation()
  const asked = accounts.find(({ id }) => !answers[id])
  return (
    <div className="flex flex-col gap-24 py-16" data-testid="view-key-confirmation-step">
      <TrackPage category="Aleo view key" currency="aleo" name="Step device" />
      <div className="flex flex-col items-center gap-16" role="status">
        <Spinner size={32} />
        <p className="body-2 text-muted">{t('aleo.viewKey.asking')}</p>
      </div>
      {accounts.length > 1 && (
        <ul className="flex flex-col gap-12 rounded-md bg-surface p-16">
          {accounts.map(account => (
            <AccountRow
              key={account.id}
              account={account}
              status={answers[account.id] ?? (account === asked ? 'asked' : 'waiting')}
            />
          ))}
        </ul>
      )}
    </div>
  )
}

function AccountRow({ account, status }: { account: Account; status: string }) {
  const { t } = useTranslation()
  return (
    <li className="flex items-center justify-between gap-16">
      <span className="truncate body-2-semi-bold text-base">{useAccountName(account)}</span>
      <span className="shrink-0 body-3 text-muted">{t(`aleo.viewKey.status.${status}`)}</span>
    </li>
  )
}
