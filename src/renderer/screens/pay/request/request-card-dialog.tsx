import { useRef, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useCopy } from '#core/browser/use-copy.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TileButton } from '#design/norva/controls/tile-button.tsx'
import { Check, Copy, Download, ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import {
  FamilyAddressNotice,
  FamilyReceiveWarning,
} from '#renderer/screens/receive/account/family-receive-warning.tsx'
import { RequestSummaryCard } from './request-summary-card.tsx'
import { saveRequestPicture } from './save-request-picture.ts'
import type { RequestCard } from './use-request-flow.ts'
import { useVerifyHint, VerifyHintPopover } from './verify-hint-popover.tsx'

const testId = 'pay-request-receive'
const REQUEST_PAGE = 'Request complete'
/** Milliseconds. */
const SHOWN_AS_COPIED = 3000

/** What somebody needs to pay the user, to copy or to save as a picture. */
export function RequestCardDialog({ isOpen, onClose, ...card }: RequestCard) {
  const { asset, network, address } = card
  const hint = useVerifyHint(isOpen)
  const close = () => hint.isShown || onClose()
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || close()}>
      <DialogContent aria-describedby={undefined} className="max-h-[90dvh]">
        {isOpen && address && (
          <TrackPage
            category={REQUEST_PAGE}
            flow="request"
            asset={asset.ticker}
            network={network.name}
          />
        )}
        <DialogHeader onClose={close} />
        <DialogBody data-testid={testId}>
          <Content {...card} hint={hint} />
        </DialogBody>
        {hint.isShown && (
          <div
            aria-hidden="true"
            data-testid={`${testId}-verify-hint-overlay`}
            className="absolute inset-0 z-1 animate-fade-in bg-canvas-overlay"
          />
        )}
      </DialogContent>
    </Dialog>
  )
}

type ContentProps = Omit<RequestCard, 'isOpen' | 'onClose'> & {
  hint: ReturnType<typeof useVerifyHint>
}

function Content({ hint, onVerify, ...card }: ContentProps) {
  const { account, parentAccount, asset, address } = card
  const { t } = useTranslation()
  const summary = useRef<HTMLDivElement>(null)
  const { isCopied, copy } = useCopy(address, SHOWN_AS_COPIED)
  const saving = useSaving(() => {
    const title = t('payTab.request.saveDialogTitle')
    return saveRequestPicture(summary.current as HTMLElement, { ticker: asset.ticker, title })
  })
  return (
    <div className="flex flex-col gap-12">
      <RequestSummaryCard ref={summary} {...card} />
      <div className="grid grid-cols-3 gap-8">
        <TileButton
          icon={saving.outcome === 'saved' ? Check : Download}
          data-testid={`${testId}-save`}
          onClick={reported('save', saving.save)}
        >
          {t(`payTab.request.actions.${saving.outcome === 'saved' ? 'saved' : 'save'}`)}
        </TileButton>
        <TileButton
          icon={isCopied ? Check : Copy}
          data-testid={`${testId}-copy`}
          onClick={reported('copy', copy)}
        >
          {t(`payTab.request.actions.${isCopied ? 'copied' : 'copy'}`)}
        </TileButton>
        <VerifyHintPopover {...hint}>
          <TileButton
            isFull
            icon={ShieldCheck}
            data-testid={`${testId}-verify`}
            onClick={reported('verify', onVerify)}
          >
            {t('payTab.request.actions.verify')}
          </TileButton>
        </VerifyHintPopover>
      </div>
      {saving.outcome === 'failed' && (
        <Banner appearance="error" role="alert" title={t('payTab.request.notSaved')} />
      )}
      <FamilyReceiveWarning account={account} parentAccount={parentAccount} />
      <FamilyAddressNotice account={account} parentAccount={parentAccount} />
    </div>
  )
}

const reported = (button: string, run: () => unknown) => () => {
  const place = { buttonLocation: 'request', page: REQUEST_PAGE, flow: 'request' }
  void track('button_clicked', { button, ...place })
  void run()
}

/** One picture at a time. */
function useSaving(run: () => ReturnType<typeof saveRequestPicture>) {
  const isSaving = useRef(false)
  const [outcome, setOutcome] = useState<Awaited<ReturnType<typeof run>>>()
  return {
    outcome,
    async save(): Promise<void> {
      if (isSaving.current) return
      isSaving.current = true
      setOutcome(await run())
      isSaving.current = false
    },
  }
}
