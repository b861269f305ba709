import {
  type Announcements,
  closestCenter,
  DndContext,
  type DragEndEvent,
  KeyboardSensor,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import {
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
  verticalListSortingStrategy,
} from '@dnd-kit/sortable'
import { useRef } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Menu } from '#design/norva/icons/icon-set.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useOpenHostedPage } from '../use-open-hosted-page.ts'
import { CardAssetRow, nameOfWallet } from './card-asset-row.tsx'
import type { CardAssetsModel } from './use-card-assets.ts'
import type { ValuedCardWallet } from './use-card-wallets.ts'

const texts = 'payTab.card.assets.manageDialog'

/** Which coin pays first: rows are dragged, with the pointer or with the arrow keys. */
export default function CardAssetsManageDialog({ wallets, order, close }: CardAssetsModel) {
  const { t } = useTranslation()
  const addAsset = useOpenHostedPage('wallets')
  const isDragging = useRef(false)
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 4 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )
  const ids = wallets.map(({ id }) => id)

  function end({ active, over }: DragEndEvent): void {
    isDragging.current = false
    const index = over && over.id !== active.id ? ids.indexOf(String(over.id)) : -1
    if (index >= 0) order.move(String(active.id), index)
  }
  function cancel(): void {
    // Escape ends the drag first, and reaches the dialog after that.
    setTimeout(() => {
      isDragging.current = false
    })
  }

  return (
    <Dialog open height="fixed" onOpenChange={isOpen => isOpen || close()}>
      <DialogContent
        data-testid="card-assets-manage-dialog"
        className="w-480"
        onEscapeKeyDown={event => isDragging.current && event.preventDefault()}
      >
        <DialogHeader
          density="expanded"
          title={t(`${texts}.title`)}
          description={t(`${texts}.description`)}
          onClose={close}
        />
        <DialogBody className="px-16">
          <DndContext
            sensors={sensors}
            collisionDetection={closestCenter}
            accessibility={{
              announcements: useAnnouncements(wallets),
              screenReaderInstructions: { draggable: t(`${texts}.instructions`) },
            }}
            onDragStart={() => {
              isDragging.current = true
            }}
            onDragEnd={end}
            onDragCancel={cancel}
          >
            <SortableContext items={ids} strategy={verticalListSortingStrategy}>
              {wallets.map(wallet => (
                <SortableRow
                  key={wallet.id}
                  wallet={wallet}
                  canMove={order.canChange && !order.movedId}
                  isSaving={wallet.id === order.movedId}
                />
              ))}
            </SortableContext>
          </DndContext>
          {order.hasFailed && (
            <p role="alert" className="px-8 pt-8 body-2 text-error">
              {t(`${texts}.notSaved`)}
            </p>
          )}
        </DialogBody>
        {addAsset && (
          <DialogFooter data-testid="card-assets-manage-footer" className="flex-col gap-12">
            <p className="text-center body-3 text-muted">{t(`${texts}.addAssetCaption`)}</p>
            <ActionButton size="lg" isFull appearance="gray" onClick={addAsset}>
              {t(`${texts}.addAsset`)}
            </ActionButton>
          </DialogFooter>
        )}
      </DialogContent>
    </Dialog>
  )
}

type RowProps = { wallet: ValuedCardWallet; canMove: boolean; isSaving: boolean }

function SortableRow({ wallet, canMove, isSaving }: RowProps) {
  const { t } = useTranslation()
  const sortable = useSortable({ id: wallet.id, disabled: !canMove })
  const { transform, transition, isDragging } = sortable
  return (
    <div
      ref={sortable.setNodeRef}
      aria-busy={isSaving || undefined}
      className={cn(
        'flex items-center rounded-md bg-canvas-sheet',
        isDragging && 'relative z-1 shadow-lg',
        isSaving && 'animate-pulse',
      )}
      style={{ transform: transform ? `translateY(${transform.y}px)` : undefined, transition }}
    >
      <CardAssetRow wallet={wallet} />
      {canMove && (
        <button
          type="button"
          ref={sortable.setActivatorNodeRef}
          className="shrink-0 cursor-grab touch-none rounded-sm p-8 text-muted outline-focus focus-visible:outline-2"
          {...sortable.attributes}
          {...sortable.listeners}
          aria-label={t(`${texts}.reorder`, { asset: nameOfWallet(wallet) })}
        >
          <Menu size={20} />
        </button>
      )}
    </div>
  )
}

/** For screen readers: by name and place. */
function useAnnouncements(wallets: readonly ValuedCardWallet[]): Announcements {
  const { t } = useTranslation()
  const name = (id: string | number) => {
    const wallet = wallets.find(one => one.id === id)
    return wallet && nameOfWallet(wallet)
  }
  const say = (event: string, id: string | number, over?: string | number) =>
    t(`${texts}.announcements.${event}`, {
      asset: name(id),
      place: wallets.findIndex(one => one.id === over) + 1,
      total: wallets.length,
    })
  return {
    onDragStart: ({ active }) => say('taken', active.id),
    onDragOver: ({ active, over }) => (over ? say('over', active.id, over.id) : undefined),
    onDragEnd: ({ active, over }) => say('dropped', active.id, over?.id ?? active.id),
    onDragCancel: ({ active }) => say('cancelled', active.id),
  }
}
