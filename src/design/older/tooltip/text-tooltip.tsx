import type { TippyProps } from '@tippyjs/react'
import { type ReactNode, type RefObject, useRef } from 'react'
import { styled } from 'styled-components'
import { UiText } from '../kit/elements/ui-text.ts'
import { ThemedTippy } from './tooltip.tsx'

/** The tooltip's own options can be given too. */
export type TextTooltipProps = Omit<TippyProps, 'reference' | 'theme'> & { content?: ReactNode }

/** A hint in the kit's text, for explanations of a sentence or two. */
export function TextTooltip({ content, children, placement, ...options }: TextTooltipProps) {
  const anchor = useRef<HTMLSpanElement>(null)
  return (
    <>
      <Anchor ref={anchor}>{children}</Anchor>
      <Hint
        {...options}
        placement={placement ?? 'auto'}
        reference={anchor as RefObject<Element>}
        content={
          <UiText variant="paragraph" fontWeight="medium" color="neutral.c00">
            {content}
          </UiText>
        }
      />
    </>
  )
}

const Anchor = styled.span`
  display: inline-flex;
`

const Hint = styled(ThemedTippy)`
  && {
    padding: 10px;
    border-radius: 4px;
    outline: 0;
    background: ${({ theme }) => theme.colors.neutral.c100};
  }
`
