import { type ReactNode, useRef } from 'react'
import { ModalContent, ModalFooter } from '../scroll/modal-content.tsx'
import { ModalHeader, type ModalHeaderProps } from './modal-header.tsx'

export type ModalBodyProps = ModalHeaderProps & {
  render?: (() => ReactNode) | undefined
  renderFooter?: (() => ReactNode) | undefined
  /** The content fits, or scrolls itself. */
  noScroll?: boolean | undefined
}

/** What a modal's frame holds: a title, content that scrolls between it and the buttons below. */
export function ModalBody({ render, renderFooter, noScroll, ...header }: ModalBodyProps) {
  const scrollArea = useRef<HTMLDivElement>(null)
  return (
    <>
      <ModalHeader {...header} />
      <ModalContent ref={scrollArea} noScroll={noScroll} pt={0}>
        {render?.()}
      </ModalContent>
      {renderFooter && <ModalFooter>{renderFooter()}</ModalFooter>}
    </>
  )
}
