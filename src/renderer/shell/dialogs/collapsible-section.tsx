import type { ReactNode } from 'react'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { TabbableBox, type TabbableBoxProps } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'

type Props = Omit<TabbableBoxProps, 'title' | 'children'> & {
  title: ReactNode
  opened: boolean
  /** Called with the state that the user asks for. */
  onOpen(opened: boolean): void
  children?: ReactNode
}

/** A title that shows and hides what is below it. Its owner keeps the state. */
export function CollapsibleSection({ title, opened, onOpen, children, ...row }: Props) {
  const Chevron = opened ? StrokeIcons.ChevronDown : StrokeIcons.ChevronRight
  return (
    <>
      <TabbableBox
        horizontal
        alignItems="center"
        gap={8}
        cursor="pointer"
        color="neutral.c80"
        {...row}
        aria-expanded={opened}
        onClick={() => onOpen(!opened)}
      >
        <Chevron size="XS" />
        <Text ff="Inter|SemiBold" fontSize={4}>
          {title}
        </Text>
      </TabbableBox>
      {opened && children}
    </>
  )
}
