import * as Primitive from '@radix-ui/react-dialog'
import {
  type ComponentPropsWithRef,
  type ReactNode,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
} from 'react'
import { cn } from '../../foundations/class-names.ts'
import { createSafeContext } from '../../foundations/safe-context.tsx'
import { useControllableState } from '../../foundations/use-controllable-state.ts'
import { createPart } from '../create-part.ts'
import { FocusReturn } from '../layers/focus-return.tsx'
import { isPopupOpen } from '../layers/is-popup-open.ts'
import { keepFromOwner } from '../layers/keep-from-owner.ts'
import { useScrollStop } from '../layers/use-scroll-stop.ts'

type DialogScope = { height: 'fit' | 'fixed'; isOpen: boolean }

const [DialogScopeProvider, useDialogScope] = createSafeContext<DialogScope>('Dialog')

export type DialogProps = Primitive.DialogProps & {
  /** As high as its content, up to 560 pixels, or always that high. */
  height?: 'fit' | 'fixed' | undefined
}

/** A panel in the middle of the window that must be answered or closed first. */
export function Dialog({
  height = 'fit',
  open,
  defaultOpen = false,
  onOpenChange,
  ...root
}: DialogProps) {
  const [isOpen, setOpen] = useControllableState({
    prop: open,
    defaultProp: defaultOpen,
    onChange: onOpenChange,
  })
  return (
    <DialogScopeProvider value={{ height, isOpen }}>
      <Primitive.Root open={isOpen} onOpenChange={setOpen} {...root} />
    </DialogScopeProvider>
  )
}

export const DialogTrigger = (props: Primitive.DialogTriggerProps) => (
  <Primitive.Trigger data-slot="dialog-trigger" {...props} />
)

export type DialogContentProps = ComponentPropsWithRef<typeof Primitive.Content>

/** Events of the primitive whose default the caller prevents close nothing and move no focus. */
export function DialogContent({ className, children, ...content }: DialogContentProps) {
  const { height, isOpen } = useDialogScope({
    consumerName: 'DialogContent',
    contextRequired: true,
  })
  const shown = useShownWhileClosing(isOpen, children)
  const { onEscapeKeyDown, onCloseAutoFocus, onPointerDownOutside } = content
  const pressedAt = useRef(0)
  useLayoutEffect(() => {
    if (isOpen) pressedAt.current = performance.now()
  }, [isOpen])
  return (
    <Primitive.Portal>
      <Primitive.Overlay
        data-slot="dialog-overlay"
        data-curtain
        // On the panels' layer, so that it covers the panel of a dialog below. That one has no
        // curtain of its own meanwhile: the page keeps its shade.
        className="fixed inset-0 z-dialog-content bg-canvas-overlay backdrop-blur-sm transition-colors data-[state=closed]:animate-fade-out data-[state=open]:animate-fade-in has-[~[data-curtain]:not([data-state=closed])]:bg-transparent"
        onClick={keepFromOwner}
      />
      <Primitive.Content
        data-slot="dialog-content"
        className={cn(
          'fixed top-1/2 left-1/2 z-dialog-content flex w-400 max-w-[calc(100vw-2rem)] -translate-x-1/2 -translate-y-1/2 flex-col overflow-hidden rounded-2xl bg-canvas-sheet pb-24 text-base outline-none',
          'data-[state=closed]:animate-content-hide data-[state=open]:animate-content-show',
          'max-h-[min(560px,calc(100dvh-2rem))]',
          // Where its head and foot leave hardly anything between them, all of it scrolls.
          'scrollbar-none [@media(max-height:480px)]:overflow-y-auto',
          height === 'fixed' && 'h-560',
          className,
        )}
        // It takes part in nothing while it fades away.
        inert={!isOpen}
        onClick={keepFromOwner}
        {...content}
        onPointerDownCapture={({ timeStamp }) => {
          pressedAt.current = timeStamp
        }}
        onPointerDownOutside={event => {
          onPointerDownOutside?.(event)
          const { timeStamp } = event.detail.originalEvent
          if (timeStamp - pressedAt.current < DOUBLE_CLICK) event.preventDefault()
        }}
        onEscapeKeyDown={event => {
          onEscapeKeyDown?.(event)
          if (isPopupOpen()) event.preventDefault()
        }}
        onCloseAutoFocus={onCloseAutoFocus ?? preventDefault}
      >
        {isOpen && !onCloseAutoFocus && <FocusReturn />}
        {shown}
      </Primitive.Content>
    </Primitive.Portal>
  )
}

/** Milliseconds. The first click may open the dialog or a smaller step: the second one must not close it. */
const DOUBLE_CLICK = 500

const preventDefault = (event: Event) => event.preventDefault()

/** Owners clear a dialog's data as they close it; it fades away with what it showed last. */
function useShownWhileClosing(isOpen: boolean, children: ReactNode): ReactNode {
  const last = useRef(children)
  useLayoutEffect(() => {
    if (isOpen) last.current = children
  })
  return isOpen ? children : last.current
}

const bodyHeights = {
  fit: 'basis-auto [@media(max-height:480px)]:shrink-0',
  fixed: 'basis-0',
}
const scrollbars = { none: 'scrollbar-none', auto: 'scrollbar-custom' }

export type DialogBodyProps = ComponentPropsWithRef<'div'> & {
  scrollbarWidth?: keyof typeof scrollbars
}

/** The part that scrolls. */
export function DialogBody({
  scrollbarWidth = 'none',
  className,
  ref,
  ...attributes
}: DialogBodyProps) {
  const area = useRef<HTMLDivElement>(null)
  useImperativeHandle(ref, () => area.current as HTMLDivElement)
  const { height } = useDialogScope({ consumerName: 'DialogBody', contextRequired: true })
  return (
    <div
      ref={area}
      tabIndex={useScrollStop(area)}
      data-slot="dialog-body"
      className={cn(
        // 4 pixels more than the footer covers, for the outline of what stands last.
        '-mb-24 flex min-h-0 shrink grow flex-col overflow-y-auto px-24 pb-[28px]',
        '-outline-offset-2 outline-focus focus-visible:outline-2',
        bodyHeights[height],
        scrollbars[scrollbarWidth],
        className,
      )}
      {...attributes}
    />
  )
}

export const DialogBodyStickyContent = createPart(
  'div',
  'sticky top-0 bg-canvas-sheet py-8',
  'dialog-body-sticky-content',
)

export const DialogFooter = createPart(
  'div',
  // The body scrolls on beneath it.
  'relative flex shrink-0 justify-end gap-8 bg-canvas-sheet px-24 pt-24',
  'dialog-footer',
)
