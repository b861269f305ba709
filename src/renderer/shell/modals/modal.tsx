import type { ReactNode } from 'react'
import { ModalFrame, type ModalFrameProps } from '#design/older/modal/modal-frame.tsx'
import { closeModal, type ModalData, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

type DataOf<Name extends string> = Name extends ModalName ? ModalData[Name] : undefined

export type ModalProps<Name extends string> = Omit<
  ModalFrameProps,
  'isOpened' | 'onClose' | 'children'
> & {
  name: Name
  /** Without it, the store says whether the modal is open. */
  isOpened?: boolean | undefined
  /** What happens when the user dismisses it, in place of closing the modal of this name. */
  onClose?: (() => void) | undefined
  render?: (o: { data: DataOf<Name>; onClose(): void }) => ReactNode
  children?: ReactNode
}

/** The frame of a modal, open and closed as the store says. `ModalBody` goes inside. */
export function Modal<Name extends string>(props: ModalProps<Name>) {
  const { name, onClose, render, children, ...frame } = props
  const entry = useAppSelector(({ modals }) => modals[name])
  const dispatch = useAppDispatch()
  const isOpened = props.isOpened ?? entry?.isOpened ?? false
  const close = onClose ?? (() => void dispatch(closeModal(name as unknown as ModalName)))
  // A closed modal has no data any more.
  const content = isOpened && render?.({ data: entry?.data as DataOf<Name>, onClose: close })
  return (
    <ModalFrame {...frame} isOpened={isOpened} onClose={close}>
      {content || children}
    </ModalFrame>
  )
}
