import { createContext, type ReactNode, use } from 'react'
import { useKitText } from '../../foundations/kit-text.ts'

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
  return (
    asker && (
      <p data-slot="dialog-asker" className="mt-4 line-clamp-2 body-3 wrap-anywhere text-muted">
        {t('components.dialogHeader.askedBy', asker)}
      </p>
    )
  )
}
