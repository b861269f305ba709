import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { CopyWithFeedback } from '#design/older/buttons/copy-with-feedback.tsx'
import { UiButton } from '#design/older/kit/elements/ui-button.tsx'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { Box } from '#design/older/layout/box.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'
import type { SignMessageRequest } from '../modals.ts'
import { SignerRow } from '../signer-row.tsx'
import { useMessageProperties } from './use-message-properties.ts'

type Props = Pick<SignMessageRequest, 'account' | 'message'>

/** Who signs, and what. */
export function SignMessageSummary({ account, message }: Props) {
  const { t } = useTranslation()
  const properties = useMessageProperties({ account, message })
  const [isOpen, setOpen] = useState(true)
  const text = writeMessage(message.message)
  const shown = showHidden(text)
  const rows = properties?.map(({ label, value }) => (
    <SummaryRow key={label} label={label}>
      {showHidden([value].flat().join('\n'))}
    </SummaryRow>
  ))
  // Nobody has described it then, so the message itself says more than these rows.
  const isUndescribed = properties?.at(-1)?.label === 'Message hash'
  return (
    <Box flow={3}>
      <div>
        <SignerRow account={account} />
        {!isUndescribed && rows}
        <SummaryRow label={t('signmessage.message')}>
          {properties ? (
            <UiButton
              variant="shade"
              outline
              aria-expanded={isOpen}
              onClick={() => setOpen(!isOpen)}
            >
              {t(`signmessage.eip712.${isOpen ? 'hide' : 'show'}FullMessage`)}
              <StrokeIcons.ChevronDown
                size="S"
                style={{ transform: `rotate(${isOpen ? 0 : -90}deg)` }}
              />
            </UiButton>
          ) : (
            <CopyWithFeedback text={text} />
          )}
        </SummaryRow>
      </div>
      {properties && isOpen && <CopyWithFeedback text={text} />}
      {(isOpen || !properties) && (
        <pre
          data-testid="message-to-sign"
          className="max-h-256 overflow-y-auto rounded-md bg-surface p-12 font-mono body-3 wrap-anywhere whitespace-pre-wrap text-base select-text"
        >
          {typeof message.message === 'string' ? `"${shown}"` : shown}
        </pre>
      )}
      {isUndescribed && <div>{rows}</div>}
    </Box>
  )
}

/** Joins the parts of one emoji. */
const JOINER = '\u200d'

/**
 * Some characters are not seen, but turn the order of those around them: what is read would not be
 * what is signed.
 */
const showHidden = (text: string): string =>
  text.replaceAll(/\p{Cf}/gu, sign =>
    sign === JOINER
      ? sign
      : `[U+${sign.codePointAt(0)?.toString(16).toUpperCase().padStart(4, '0')}]`,
  )

function writeMessage(message: unknown): string {
  return typeof message === 'string' ? message : JSON.stringify(message, null, 2)
}
