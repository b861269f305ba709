import { createContext, type ReactNode, use, useLayoutEffect } from 'react'
import { useKitText } from '../../foundations/kit-text.ts'
import { holdClicksFor } from './hold-clicks.ts'

const LONGEST_NAME = 60

/** Someone other than the wallet, for whom a dialog asks the user. */
export type Asker = { name: string; host: string }

const AskerContext = createContext<Asker | undefined>(undefined)

/** Dialogs inside it name the asker in their header. */
export const AskerProvider = ({
  asker,
  children,
}: {
  asker: Asker | undefined
  children: ReactNode
}) => <AskerContext value={asker}>{children}</AskerContext>

/** Nothing where the wallet itself asks. */
export const useAsker = () => use(AskerContext)

export function AskerLine() {
  const t = useKitText()
  const asker = useAsker()
  useLayoutEffect(() => {
    if (asker) holdClicksFor(asker)
  }, [asker])
  if (!asker) return null
  const { host, name } = asker
  return (
    <p data-slot="dialog-asker" className="mt-4 body-3 wrap-anywhere text-muted">
      {t('components.dialogHeader.askedBy')} <bdi>{host}</bdi> (<bdi>{shorten(name)}</bdi>)
    </p>
  )
}

/** The host says who it is: it must stay whole, whatever the app calls itself. */
const shorten = (name: string) =>
  name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME)}…` : name
