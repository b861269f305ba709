import { useMemo } from 'react'
import { getEnv } from '#core/env/env.ts'
import { type StatusIncident, serviceStatusApi } from './service-status.slice.ts'

type Options = {
  /** Payment flows warn of what concerns their currencies; the notifications tell of everything. */
  entryPoint: 'flow' | 'notifications'
  tickers?: readonly string[] | undefined
}

/** In seconds. An older summary is asked for again when a screen opens. */
const MAX_AGE = 120

/** The incidents that are going on. None while the status page does not answer. */
export function useServiceStatus({ entryPoint, tickers }: Options): {
  incidents: StatusIncident[]
  /** False where there is no status page, or none that answers. */
  isKnown: boolean
} {
  const { data } = serviceStatusApi.useGetStatusSummaryQuery(undefined, {
    skip: !getEnv('STATUS_API_URL'),
    refetchOnMountOrArgChange: MAX_AGE,
  })
  const wanted = entryPoint === 'flow' ? (tickers ?? []).join(' ') : undefined
  return useMemo(
    () => ({
      incidents: selectIncidents(data?.incidents ?? [], wanted?.split(' ')),
      isKnown: data !== undefined,
    }),
    [data, wanted],
  )
}

const overStatuses = ['resolved', 'postmortem']

/** Components are called after what they serve, such as "Bitcoin (BTC)". */
export function selectIncidents(
  incidents: readonly StatusIncident[],
  tickers?: readonly string[],
): StatusIncident[] {
  const wanted = new Set(tickers?.map(ticker => ticker.toUpperCase()))
  const isWanted = ({ name }: { name: string }) =>
    name
      .toUpperCase()
      .match(/[\p{L}\p{N}.]+/gu)
      ?.some(word => wanted.has(word))
  return incidents.filter(
    ({ status = '', components }) =>
      !overStatuses.includes(status) && (!tickers || components.some(isWanted)),
  )
}
