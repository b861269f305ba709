import { useLayoutEffect, useState } from 'react'

export type DialogOpener<Data extends object> = ReturnType<typeof createDialogOpener<Data>>

/** A dialog that code outside the page's components opens. Without its host, nothing happens. */
export function createDialogOpener<Data extends object>() {
  let show: ((data: Data | undefined) => void) | undefined
  return {
    open: (data: Data) => show?.(data),
    close: () => show?.(undefined),
    /** For the host: what to show, while the dialog is open. */
    useData(): Data | undefined {
      const [data, setData] = useState<Data>()
      useLayoutEffect(() => {
        show = setData
        return () => {
          show = undefined
        }
      }, [])
      return data
    },
  }
}
