import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useDispatch, useSelector, useStore } from 'react-redux'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { repeatByClock } from '#core/async/repeat-by-clock.ts'
import type { Currency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import { receiveRates, selectCountervaluesState, wipe } from './countervalues.ts'
import {
  type Calculation,
  type CountervaluesState,
  calculate,
  calculateAmount,
  countervaluePairId,
} from './rates.ts'
import { createRatesPoller, type PollingStatus } from './rates-poller.ts'
import { dollarPair, joinTrackedPairs, type TrackedPair, trackedPairsOf } from './tracked-pairs.ts'

type RootState = { countervalues: CountervaluesState }

export function useCountervaluesState(): CountervaluesState {
  return useSelector(selectCountervaluesState)
}

/** The countervalue of an amount, or nothing without a rate. */
export function useCalculate(calculation: Calculation): number | undefined {
  return useSelector((state: RootState) => calculate(state.countervalues, calculation))
}

export type CalculateCountervalue = (from: Currency, amount: BigNumber) => BigNumber | undefined

/** Converts amounts into the smallest unit of `to`, without rounding. */
export function useCalculateCountervalueCallback({ to }: { to: Currency }): CalculateCountervalue {
  const state = useCountervaluesState()
  return useMemo(() => (from, amount) => calculateAmount(state, { from, to }, amount), [state, to])
}

export type CountervaluesPolling = PollingStatus & {
  /** Resolves when the rates are up to date, or could not be. */
  poll(): Promise<void>
  start(): void
  stop(): void
  wipe(): void
}

/** Milliseconds until what has failed is asked again: without prices, there is no balance. */
const REST = 10_000

const PollingContext = createContext<CountervaluesPolling | undefined>(undefined)

export function useCountervaluesPolling(): CountervaluesPolling {
  const polling = useContext(PollingContext)
  if (!polling)
    throw new Error('useCountervaluesPolling must be used under a CountervaluesProvider')
  return polling
}

type ProviderProps = {
  accounts: Account[]
  /** The user's countervalue currency. */
  to: Currency
  extraPairs?: TrackedPair[]
  /** Milliseconds between two refreshes. */
  refreshRate: number
  children: ReactNode
}

/** Keeps the rates of everything that the accounts hold up to date while it is mounted. */
export function CountervaluesProvider(props: ProviderProps) {
  const { accounts, to, extraPairs, refreshRate, children } = props
  const pairs = useMemo(
    () =>
      joinTrackedPairs([...trackedPairsOf(accounts, to), ...dollarPair(to), ...(extraPairs ?? [])]),
    [accounts, to, extraPairs],
  )
  const { poll, status } = useRatesPoller(pairs)
  const [isStarted, setStarted] = useState(true)
  const dispatch = useDispatch()

  const asked = pairs
    .map(pair => `${countervaluePairId(pair)} ${pair.startDate.toDateString()}`)
    .join()
  useEffect(() => {
    if (!isStarted || !asked) return
    return repeatByClock(() => void poll(), refreshRate)
  }, [isStarted, asked, poll, refreshRate])

  const { error } = status
  useEffect(() => {
    if (!isStarted || !error) return
    const timer = setTimeout(poll, REST)
    return () => clearTimeout(timer)
  }, [isStarted, error, poll])

  const polling = useMemo(
    () => ({
      ...status,
      poll,
      start: () => setStarted(true),
      stop: () => setStarted(false),
      wipe: () => void dispatch(wipe()),
    }),
    [status, poll, dispatch],
  )
  return <PollingContext value={polling}>{children}</PollingContext>
}

function useRatesPoller(pairs: TrackedPair[]) {
  const store = useStore<RootState>()
  const [status, setStatus] = useState<PollingStatus>({ pending: false })
  const latestPairs = useRef(pairs)
  useEffect(() => {
    latestPairs.current = pairs
  }, [pairs])
  const poll = useMemo(
    () =>
      createRatesPoller({
        readPairs: () => latestPairs.current,
        readRates: () => store.getState().countervalues,
        receive: update => void store.dispatch(receiveRates(update)),
        report: setStatus,
      }),
    [store],
  )
  return { poll, status }
}
