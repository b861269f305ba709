import type { ComponentPropsWithRef } from 'react'
import { UiStack } from './ui-box.ts'
import { UiText } from './ui-text.ts'

export type UiDividerProps = ComponentPropsWithRef<typeof UiStack> & {
  /** Stands in the middle of the rule. */
  text?: string | undefined
  'data-variant'?: 'light' | undefined
}

export function UiDivider({ text, ...props }: UiDividerProps) {
  if (!text) return <Rule {...props} />
  return (
    <UiStack alignItems="center" {...props}>
      <Rule my={6} flexGrow={1} />
      <UiText variant="bodyLineHeight" color="neutral.c60" mx={6}>
        {text}
      </UiText>
      <Rule my={6} flexGrow={1} />
    </UiStack>
  )
}

function Rule(props: Omit<UiDividerProps, 'text'>) {
  const color = props['data-variant'] === 'light' ? 'neutral.c30' : 'neutral.c40'
  return <UiStack height={1} my={0} {...props} bg={props.color ?? color} />
}
