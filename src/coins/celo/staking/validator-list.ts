import { BehaviorSubject, type Observable } from 'rxjs'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useObservable } from '#core/async/use-observable.ts'
import { log } from '#core/log/log.ts'
import type { CeloValidatorGroup } from '../account.ts'

// The groups that can be voted for, as the wallet keeps them between two runs.

export type CeloPreloadData = { validatorGroups: CeloValidatorGroup[] }

const data$ = new BehaviorSubject<CeloPreloadData>({ validatorGroups: [] })

export const getCurrentCeloPreloadData = (): CeloPreloadData => data$.value
export const getCeloPreloadDataUpdates = (): Observable<CeloPreloadData> => data$.asObservable()

/** Comes from storage, where amounts are texts. */
export function hydrateCelo(data: unknown): void {
  const { validatorGroups } = (data ?? {}) as Partial<Record<keyof CeloPreloadData, unknown>>
  const groups = Array.isArray(validatorGroups) ? validatorGroups : []
  log('celo/preload', `hydrate ${groups.length} celo validatorGroups`)
  data$.next({
    validatorGroups: groups.map(({ address, name, votes }) => ({
      address: String(address),
      name: String(name),
      votes: new BigNumber(votes),
    })),
  })
}

export function useCeloPreloadData(): CeloPreloadData {
  return useObservable(data$, data$.value)
}

/** By a part of the name or address, in any case. */
export function useCeloValidatorGroups(search = ''): CeloValidatorGroup[] {
  const { validatorGroups } = useCeloPreloadData()
  const wanted = search.toLowerCase()
  return validatorGroups.filter(({ name, address }) =>
    `${name}\n${address}`.toLowerCase().includes(wanted),
  )
}
