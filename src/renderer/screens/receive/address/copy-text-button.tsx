import { useEffect, useState } from 'react'
import { copyToClipboard } from '#core/browser/clipboard.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { UiButton } from '#design/themed-kit/elements/ui-button.tsx'
import { uiIcons } from '#design/themed-kit/icons/ui-icons.ts'

const CONFIRMATION_TIME = 1200

/** Says for a moment that it has copied the text. */
export function CopyTextButton({ text }: { text: string }) {
  const { t } = useTranslation()
  const [copies, setCopies] = useState(0)
  useEffect(() => {
    if (copies === 0) return
    const timer = setTimeout(() => setCopies(0), CONFIRMATION_TIME)
    return () => clearTimeout(timer)
  }, [copies])

  async function copy() {
    if (await copyToClipboard(text)) setCopies(count => count + 1)
  }

  const isCopied = copies > 0
  return (
    <UiButton
      variant="shade"
      iconPosition="left"
      Icon={isCopied ? uiIcons.CheckAloneMedium : uiIcons.CopyMedium}
      data-testid="copy-wrapper"
      onClick={copy}
    >
      {t(isCopied ? 'common.copied' : 'common.copy')}
    </UiButton>
  )
}
