import type { BroadcastErrorUrls } from '#core/errors/wallet-errors.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

/** Where the maker explains why networks refuse transactions. */
export function readHelpPages(): BroadcastErrorUrls {
  const read = (subject: string) => getPageUrl(subject) ?? ''
  return {
    faq: read('faq'),
    txBroadcastErrors: {
      badTxns: read('txBroadcastErrors.badTxns'),
      blobsLimit: read('txBroadcastErrors.blobsLimit'),
      txnMempoolConflict: read('txBroadcastErrors.txnMempoolConflict'),
    },
  }
}
