import { useCallback } from 'react'
import { copyToClipboard } from '#core/browser/clipboard.ts'

/** Gives a function that resolves to false when the system refuses the text. */
export function useCopyToClipboard(
  onCopied?: (text: string) => void,
): (text?: string) => Promise<boolean> {
  return useCallback(
    async (text = '') => {
      const isCopied = await copyToClipboard(text)
      if (isCopied) onCopied?.(text)
      return isCopied
    },
    [onCopied],
  )
}
