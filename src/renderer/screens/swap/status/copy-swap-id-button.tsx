import { useCopy } from '#core/browser/use-copy.ts'
import { truncateMiddle } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Copy } from '#design/norva/icons/icon-set.tsx'

/** Shows both ends of a swap's id, and copies all of it. */
export function CopySwapIdButton({ swapId }: { swapId: string }) {
  const { t } = useTranslation()
  const { isCopied, copy } = useCopy(swapId)
  const shown = truncateMiddle(swapId, {
    prefixLength: 8,
    suffixLength: 6,
    separator: '…',
    threshold: 14,
  })
  return (
    <button
      type="button"
      aria-label={`${t('swap2.modals.transactionStatus.accessibility.copySwapId')} ${shown}`}
      className="relative inline-flex cursor-pointer items-center gap-4 rounded-xs body-2 text-base outline-focus focus-visible:outline-2"
      onClick={() => void copy()}
    >
      <span className={isCopied ? 'invisible' : undefined}>{shown}</span>
      <Copy size={16} className={isCopied ? 'invisible' : undefined} />
      <span role="status" className="absolute inset-0 text-center">
        {isCopied && t('swap2.modals.transactionStatus.actions.copied')}
      </span>
    </button>
  )
}
