import { type ReactNode, useRef } from 'react'
import { DialogHeader, type DialogHeaderProps } from '../../norva/surfaces/dialog/dialog-header.tsx'
import { ModalContent, ModalFooter } from '../scroll/modal-content.tsx'

export type ModalBodyProps = Pick<DialogHeaderProps, 'title' | 'onClose' | 'onBack'> & {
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
      <DialogHeader {...header} />
      <ModalContent ref={scrollArea} noScroll={noScroll} pt={0}>
        {render?.()}
      </ModalContent>
      {renderFooter && <ModalFooter>{renderFooter()}</ModalFooter>}
    </>
  )
}
