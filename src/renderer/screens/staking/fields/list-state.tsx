import { createContext, useContext } from 'react'
import { isHttpError } from '#core/network/network-errors.ts'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { LongWait } from '#renderer/shell/loading/long-wait.tsx'

type Told = { problem?: Error | undefined; isWaiting: boolean }

/** What the dialog itself says: nobody needs to read it twice. */
export const ToldByDialog = createContext<Told>({ isWaiting: false })

/** Why there are no validators, unless the dialog says already that the service does not answer. */
export function ListProblem({ error }: { error: Error }) {
  const { problem } = useContext(ToldByDialog)
  if (isHttpError(problem) && isHttpError(error)) return null
  return <ErrorBanner error={error} mb={0} />
}

/** In place of the validators until they are there. */
export function ListWait() {
  const { isWaiting } = useContext(ToldByDialog)
  return (
    <>
      <Spinner size={24} my={4} mx="auto" />
      {!isWaiting && <LongWait />}
    </>
  )
}
