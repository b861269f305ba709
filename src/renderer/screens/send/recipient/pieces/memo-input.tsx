import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { Information } from '#design/norva/icons/icon-set.tsx'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { usePastedTag } from '#renderer/screens/flow-frame/memo-tag/use-pasted-tag.ts'
import { RECIPIENT_FORM } from '../../flow/dialog/send-flow-header.tsx'
import { useErrorTexts } from '../messages/use-error-texts.ts'
import { limitMemoText, type MemoLimits } from './memo-text.ts'

export type MemoInputProps = MemoLimits & {
  currencyId: string
  currencyTicker?: string | undefined
  value: string
  transactionError?: Error | undefined
  /** Where there is no more than the name. */
  transactionErrorName?: string | undefined
  onChange(value: string): void
  /** Where a memo has one of several forms. */
  types?: readonly string[] | undefined
  onChangeType?(type: string): void
  autoFocus?: boolean | undefined
}

/** The memo or tag by which exchanges tell their customers apart. */
export function MemoInput(props: MemoInputProps) {
  const { currencyId, currencyTicker = currencyId, value, memoType } = props
  const { transactionError, transactionErrorName, types, onChangeType } = props
  const { t } = useTranslation()
  const isTag = memoType === 'tag'
  const change = (text: string) => {
    const memo = limitMemoText(text, props)
    void track('button_clicked2', { button: 'input', hasMemo: memo !== '' })
    props.onChange(memo)
  }
  const { refusal, handlers } = usePastedTag(change)
  const memoLabel = t([`families.${currencyId}.memo`, 'common.memo'])
  const errorText =
    useErrorTexts((isTag && refusal) || transactionError)?.title ??
    (transactionErrorName && t([`errors.${transactionErrorName}.title`, 'errors.generic.title']))
  const input = (
    <TextInput
      id="send-memo-input"
      data-testid="send-memo-input"
      form={RECIPIENT_FORM}
      autoFocus={props.autoFocus}
      spellCheck={false}
      autoComplete="off"
      inputMode={isTag ? 'numeric' : 'text'}
      label={t('newSendFlow.tagHelp.inputLabel', { memoLabel })}
      suffix={
        <KitTooltip>
          <KitTooltipTrigger>
            <InteractiveIcon
              icon={Information}
              size={20}
              aria-label={t('newSendFlow.tagHelp.label', { memoLabel })}
            />
          </KitTooltipTrigger>
          <KitTooltipContent>
            {t([`families.${currencyId}.memoTooltip`, 'newSendFlow.tagHelp.description'], {
              currency: currencyTicker,
              memoLabel,
            })}
          </KitTooltipContent>
        </KitTooltip>
      }
      value={value}
      helperText={errorText}
      status={errorText ? 'error' : undefined}
      maxCount={props.maxLength}
      onChange={({ target }) => change(target.value)}
      {...(isTag && handlers)}
    />
  )
  if (!types) return input
  return (
    <div className="flex flex-col gap-8">
      <SegmentedControl
        aria-label={memoLabel}
        selectedValue={memoType}
        onSelectedChange={type => type && onChangeType?.(type)}
      >
        {types.map(type => (
          <SegmentedControlButton key={type} value={type}>
            {t(`families.${currencyId}.memoType.${type}`)}
          </SegmentedControlButton>
        ))}
      </SegmentedControl>
      {input}
    </div>
  )
}
