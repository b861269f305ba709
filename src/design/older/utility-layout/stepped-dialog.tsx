import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { cn } from '../../norva/foundations/class-names.ts'
import {
  Dialog,
  DialogBody,
  type DialogBodyProps,
  DialogContent,
  type DialogContentProps,
  DialogFooter,
  type DialogProps,
} from '../../norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, type DialogHeaderProps } from '../../norva/surfaces/dialog/dialog-header.tsx'

export type SteppedDialogOptions = {
  hasBackButton?: boolean
  dialogContentProps?: Omit<DialogContentProps, 'children'>
  dialogHeaderProps?: Omit<DialogHeaderProps, 'onBack' | 'onClose'>
  dialogBodyProps?: Omit<DialogBodyProps, 'children'>
  dialogFooter?: ReactNode
  /** Classes of a strip above the footer, into which the content fades. */
  dialogFooterClassName?: string
}

export type SteppedDialogScreen = { content: ReactNode; options?: SteppedDialogOptions }

export type SteppedDialogProps<Step extends string> = {
  screens: Record<Step, SteppedDialogScreen>
  currentStep: NoInfer<Step>
  /** Each can be replaced by the screen's own. */
  defaultOptions?: SteppedDialogOptions | undefined
  isOpen: boolean
  /** Once for each time that the dialog was open. */
  onClose(): void
  onBack?: (() => void) | undefined
  height?: DialogProps['height']
}

/** A dialog that shows one of several screens. */
export function SteppedDialog<Step extends string>(props: SteppedDialogProps<Step>) {
  const { screens, currentStep, defaultOptions, isOpen, onBack, height } = props
  const { content, options } = screens[currentStep]
  const shown = { ...defaultOptions, ...options }
  const close = useOnce(isOpen, props.onClose)
  return (
    <Dialog open={isOpen} height={height} onOpenChange={isOpening => !isOpening && close()}>
      <DialogContent {...shown.dialogContentProps}>
        <DialogHeader
          {...shown.dialogHeaderProps}
          onBack={shown.hasBackButton ? onBack : undefined}
          onClose={close}
        />
        <DialogBody {...shown.dialogBodyProps}>{content}</DialogBody>
        {shown.dialogFooter && (
          <Footer fadeClassName={shown.dialogFooterClassName}>{shown.dialogFooter}</Footer>
        )}
      </DialogContent>
    </Dialog>
  )
}

/** Escape and a double click ask again while the owner is closing the dialog. */
function useOnce(isOpen: boolean, close: () => void): () => void {
  const isRequested = useRef(false)
  useLayoutEffect(() => {
    if (isOpen) isRequested.current = false
  }, [isOpen])
  return () => {
    if (isRequested.current) return
    isRequested.current = true
    close()
  }
}

const Footer = ({
  fadeClassName,
  children,
}: {
  fadeClassName?: string | undefined
  children: ReactNode
}) => (
  <DialogFooter>
    {fadeClassName && (
      <div
        aria-hidden="true"
        className={cn('pointer-events-none absolute inset-x-0 -top-40 h-40', fadeClassName)}
      />
    )}
    {children}
  </DialogFooter>
)
