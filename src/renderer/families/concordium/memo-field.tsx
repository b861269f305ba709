import { track } from '#core/analytics/track.ts'
import { readFamilyMemo } from '#core/coin-modules/family-memo.ts'
import { MemoField } from '#renderer/screens/classic-send/family/memo-field.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'

export default function ConcordiumMemoField(props: StepFieldsProps) {
  return (
    <MemoField
      {...props}
      onChange={transaction => {
        const hasMemo = !!readFamilyMemo(transaction)
        void track('button_clicked2', { button: 'input', hasMemo })
        props.onChange(transaction)
      }}
    />
  )
}
