import { Trans } from 'react-i18next'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import type { AmountMessage } from './amount-message.ts'

const looks = { error: 'text-error', warning: 'text-warning', info: 'text-muted' }

type Props = {
  message: AmountMessage | undefined
  /** Texts of errors may hold links. */
  onLinkPress?: ((url: string) => void) | undefined
  testId?: string
}

/** What is wrong, and below it what to do. */
export function AmountMessageText({ message, onLinkPress, testId = 'send-amount-message' }: Props) {
  const advice = useErrorText(message?.error, 'description')
  if (!message) return null
  const { type, text, error } = message
  return (
    <div
      role={type === 'error' ? 'alert' : undefined}
      className="flex w-full flex-col gap-4 text-center body-3 text-balance wrap-anywhere"
    >
      <p data-testid={testId} className={looks[type]}>
        {error ? <ErrorTitle error={error} text={text} onLinkPress={onLinkPress} /> : text}
      </p>
      {advice && <p className="text-muted">{advice}</p>}
    </div>
  )
}

type TitleProps = Required<Pick<AmountMessage, 'error' | 'text'>> & Pick<Props, 'onLinkPress'>

function ErrorTitle({ error, text, onLinkPress }: TitleProps) {
  const links = (error?.links ?? []).map((url, index) => {
    const name = `link${index}`
    const link = (
      <button
        key={name}
        type="button"
        data-testid={`send-amount-message-link-${index}`}
        className="cursor-pointer rounded-xs underline underline-offset-2 outline-focus focus-visible:outline-2"
        onClick={() => onLinkPress?.(url)}
      />
    )
    return [name, link]
  })
  return (
    <Trans
      i18nKey={`errors.${error?.name}.title`}
      defaults={text}
      values={{ ...error, message: error?.message }}
      components={Object.fromEntries(links)}
    />
  )
}
