import { useEffect, useState } from 'react'
import { useCopyToClipboard } from '#core/browser/use-copy-to-clipboard.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { Check } from '#design/norva/icons/icon-set.tsx'

export function DeeplinkCopyField({ deeplink }: { deeplink: string }) {
  const [isCopied, setCopied] = useState(false)
  const copy = useCopyToClipboard(() => setCopied(true))
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), 1500)
    return () => clearTimeout(timer)
  }, [isCopied])
  return (
    <div className="flex items-end gap-8">
      <TextInput readOnly label="Deeplink" value={deeplink} />
      <ActionButton
        size="sm"
        className="shrink-0"
        appearance={isCopied ? 'accent' : 'gray'}
        {...(isCopied && { icon: Check })}
        onClick={() => copy(deeplink)}
      >
        {isCopied ? 'Copied' : 'Copy deeplink'}
      </ActionButton>
    </div>
  )
}
