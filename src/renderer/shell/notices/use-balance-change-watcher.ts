import { useEffect, useEffectEvent, useRef } from 'react'
import type { AccountLike } from '#core/model/account.ts'

type Holding = Pick<AccountLike, 'id' | 'balance'>

/** Calls `onChange` when an account becomes empty or is no longer so, some time after the fact. */
export function useBalanceChangeWatcher<Item extends Holding>(
  accounts: readonly Item[],
  onChange: () => void,
  onUpdate: (accounts: readonly Item[]) => void,
  delay = 3000,
): void {
  const examined = useRef<readonly Item[]>([])
  const timers = useRef(new Set<ReturnType<typeof setTimeout>>())

  const examine = useEffectEvent((list: readonly Item[]) => {
    if (listFilled(list) !== listFilled(examined.current)) onChange()
    examined.current = list
    onUpdate(list)
  })

  // Each list gets its turn: the next one does not cancel it.
  useEffect(() => {
    const timer = setTimeout(() => {
      timers.current.delete(timer)
      examine(accounts)
    }, delay)
    timers.current.add(timer)
  }, [accounts, delay])
  useEffect(() => {
    const waiting = timers.current
    return () => waiting.forEach(clearTimeout)
  }, [])
}

function listFilled(accounts: readonly Holding[]): string {
  const filled = accounts.filter(({ balance }) => balance.gt(0))
  return filled
    .map(({ id }) => id)
    .sort()
    .join()
}
