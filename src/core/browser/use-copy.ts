import { useEffect, useState } from 'react'
import { copyToClipboard } from './clipboard.ts'

/** Copies the text. `isCopied` says so for some milliseconds after the last time. */
export function useCopy(text: string, milliseconds = 1000) {
  const [copies, setCopies] = useState(0)
  useEffect(() => {
    if (copies === 0) return
    const timer = setTimeout(() => setCopies(0), milliseconds)
    return () => clearTimeout(timer)
  }, [copies, milliseconds])
  return {
    isCopied: copies > 0,
    /** False when the system refuses. */
    async copy(): Promise<boolean> {
      const isCopied = await copyToClipboard(text)
      if (isCopied) setCopies(copies => copies + 1)
      return isCopied
    },
  }
}
