import { useEffect } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { routeTable } from './route-table.ts'

/** Once the first page stands, the others load one by one while there is nothing else to do. */
export function ScreenPreloader(): null {
  useEffect(() => {
    const waiting = [...routeTable]
    let request = requestIdleCallback(loadNext)
    function loadNext() {
      const screen = waiting.shift()
      screen
        ?.preload()
        .catch(error => appLogger.warn('a page does not load', error))
        .then(() => {
          request = requestIdleCallback(loadNext)
        })
    }
    return () => {
      waiting.length = 0
      cancelIdleCallback(request)
    }
  }, [])
  return null
}
