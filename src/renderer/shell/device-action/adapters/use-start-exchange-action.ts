import { useMemo, useState } from 'react'
import { catchError, map, type Observable, of, startWith, tap } from 'rxjs'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getEnv } from '#core/env/env.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AppRequest } from '#device/connect-app/app-request.ts'
import type { AppVersion } from '#device/connect-app/connect-app-event.ts'
import type { DeviceActionHook } from '#device/connect-app/device-action-hook.ts'
import type { SelectedDevice, Selection } from '#device/connect-app/selected-device.ts'
import { type ConnectAppState, connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { toWalletError } from '#device/device-actions/wallet-error.ts'
import { chooseConnectAppExec } from './choose-executor.ts'
import { useJobState } from './use-job-state.ts'

export type StartExchangeRequest = {
  /** Swap, sell or fund, as the device app numbers them. */
  exchangeType: number
  provider?: string
  exchange?: {
    fromAccount: AccountLike
    fromParentAccount?: Account | null
    /** Only of a swap. */
    toAccount?: AccountLike | null
    toParentAccount?: Account | null
  }
}

/** What the device app answers: the provider signs its offer for this id. */
type StartedExchange = { nonce: string; device: SelectedDevice }

export type StartExchangeResult = StartedExchange & {
  exchangeAppVersion?: string
  /** The app that will sign the payment. */
  signingAppName?: string
  signingAppVersion?: string
}
export type StartExchangeFailure = { error: Error; device: SelectedDevice }

type StartExchangeEvent =
  | { type: 'start-exchange' }
  | { type: 'start-exchange-result'; startExchangeResult: StartedExchange }

/** Opens an exchange on the device, whose Exchange app is ready. */
export type StartExchangeTask = (
  o: Pick<StartExchangeRequest, 'exchangeType' | 'provider'> & {
    device: SelectedDevice
    appVersion: string
  },
) => Observable<StartExchangeEvent>

export type StartExchangeState = ConnectAppState & {
  /** While true, another device that the user connects changes nothing. */
  freezeSelectedDevice: boolean
  startExchangeResult: StartExchangeResult | null
  startExchangeError: StartExchangeFailure | null
}
type Result =
  { startExchangeResult: StartExchangeResult } | { startExchangeError: StartExchangeFailure }

type StartExchangeAction = DeviceActionHook<StartExchangeRequest, StartExchangeState, Result>

/** Opens the Exchange app, installs the apps that the exchange will need, and begins it. */
export function useStartExchangeAction(startExchange: StartExchangeTask): StartExchangeAction {
  const [action] = useState(() => createStartExchangeAction(startExchange))
  return action
}

function createStartExchangeAction(startExchange: StartExchangeTask): StartExchangeAction {
  const connect = connectAppAction(chooseConnectAppExec())
  return {
    useHook(selected, request) {
      const [frozenDevice, freeze] = useState<Selection>(null)
      const { source, target } = getCurrencies(request)
      const connection = connect.useHook(frozenDevice ?? selected, getAppRequest(source, target))
      const exchange = useExchange(connection, request, source, { startExchange, freeze })
      const isOver = exchange.startExchangeResult !== null || exchange.startExchangeError !== null
      return {
        ...connection,
        ...exchange,
        isLoading: connection.isLoading || (connection.opened && !isOver),
        freezeSelectedDevice: frozenDevice !== null,
      }
    },
    mapResult({ startExchangeResult, startExchangeError }) {
      if (startExchangeResult) return { startExchangeResult }
      return startExchangeError && { startExchangeError }
    },
  }
}

type Currencies = { source?: CryptoCurrency; target?: CryptoCurrency }

function getCurrencies({ exchange }: StartExchangeRequest): Currencies {
  if (!exchange) return {}
  const { fromAccount, fromParentAccount, toAccount, toParentAccount } = exchange
  return {
    source: getMainAccount(fromAccount, fromParentAccount).currency,
    target: toAccount ? getMainAccount(toAccount, toParentAccount).currency : undefined,
  }
}

const EXCHANGE_APP = 'Exchange'

function getAppRequest(source?: CryptoCurrency, target?: CryptoCurrency): AppRequest {
  if (getEnv('SWAP_DISABLE_APPS_INSTALL')) return { appName: EXCHANGE_APP }
  const currencies = [source, target].filter(currency => currency !== undefined)
  const appNames = new Set([
    ...currencies.map(({ managerAppName }) => managerAppName),
    ...currencies.flatMap(currency => findCoinModuleOf(currency)?.baseAppName ?? []),
  ])
  return {
    appName: EXCHANGE_APP,
    dependencies: [...appNames].map(appName => ({ appName })),
    requireLatestFirmware: true,
  }
}

type ExchangeState = Pick<StartExchangeState, 'startExchangeResult' | 'startExchangeError'>

const initial: ExchangeState = { startExchangeResult: null, startExchangeError: null }

type Tools = { startExchange: StartExchangeTask; freeze(device: Selection): void }

function useExchange(
  { device, opened, error, appAndVersion, installedAppVersions }: ConnectAppState,
  { exchange, exchangeType, provider }: StartExchangeRequest,
  source: CryptoCurrency | undefined,
  { startExchange, freeze }: Tools,
): ExchangeState {
  const appVersion = appAndVersion?.version
  const signingApp = source?.managerAppName
  const job = useMemo(
    () =>
      device && opened && !error && appVersion !== undefined
        ? { device, exchange, exchangeType, provider, appVersion, signingApp }
        : null,
    [device, opened, error, exchange, exchangeType, provider, appVersion, signingApp],
  )
  return useJobState(
    job,
    ({ device, exchangeType, provider, appVersion, signingApp }) =>
      startExchange({ device, exchangeType, provider, appVersion }).pipe(
        startWith<StartExchangeEvent>({ type: 'start-exchange' }),
        tap(event => log('actions-startExchange-event', JSON.stringify(event))),
        map((event): ExchangeState => {
          if (event.type === 'start-exchange') return initial
          const versions = describeApps(appVersion, signingApp, installedAppVersions)
          return { ...initial, startExchangeResult: { ...event.startExchangeResult, ...versions } }
        }),
        catchError(thrown => {
          const error = toError(toWalletError(thrown))
          return of({ ...initial, startExchangeError: { error, device } })
        }),
        tap({ subscribe: () => freeze(device), finalize: () => freeze(null) }),
      ),
    initial,
  )
}

function describeApps(
  exchangeAppVersion: string,
  signingAppName: string | undefined,
  installed: AppVersion[],
): Partial<StartExchangeResult> {
  const signingApp = installed.find(({ name }) => name === signingAppName)
  return {
    exchangeAppVersion,
    ...(signingAppName && { signingAppName }),
    ...(signingApp && { signingAppVersion: signingApp.version }),
  }
}
