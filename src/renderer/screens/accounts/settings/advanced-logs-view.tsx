import { useCopy } from '#core/browser/use-copy.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Check, Copy } from '#design/norva/icons/icon-set.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'

const CONFIRMATION_TIME = 2000

type AdvancedLogs = Pick<
  Account,
  'xpub' | 'index' | 'freshAddressPath' | 'id' | 'blockHeight' | 'lastSyncDate'
> & { locale: string; derivationTag?: string | undefined }

type ViewProps = {
  title: string
  advancedLogs: AdvancedLogs
  onBack(): void
  onClose(): void
  /** Told after each attempt. */
  onCopied?(isCopied: boolean): void
}

/** What the support asks for when an account does not show what it should. */
export function AdvancedLogsView({ title, advancedLogs, onBack, onClose, onCopied }: ViewProps) {
  const { t } = useTranslation()
  const { locale, derivationTag, lastSyncDate } = advancedLogs
  const text = writeLogs(advancedLogs)
  return (
    <>
      <DialogHeader density="expanded" title={title} onBack={onBack} onClose={onClose} />
      <DialogBody className="gap-16">
        {derivationTag && (
          <Banner
            description={t('accountDetailSettings.advancedLogs.derivationTip', {
              tag: derivationTag,
            })}
          />
        )}
        <p className="body-2 text-muted">
          {t('accountDetailSettings.advancedLogs.synchronised', {
            date: lastSyncDate.toLocaleString(locale, { dateStyle: 'long', timeStyle: 'short' }),
          })}
        </p>
        <pre className="rounded-md bg-muted p-16 body-3 break-all whitespace-pre-wrap select-text">
          {text}
        </pre>
      </DialogBody>
      <DialogFooter>
        <CopyButton text={text} onCopied={onCopied} />
      </DialogFooter>
    </>
  )
}

function writeLogs({ xpub, index, freshAddressPath, id, blockHeight }: AdvancedLogs): string {
  const logs = { xpub: xpub || undefined, index, freshAddressPath, id, blockHeight }
  return JSON.stringify(logs, null, 2)
}

function CopyButton({ text, onCopied }: { text: string } & Pick<ViewProps, 'onCopied'>) {
  const { t } = useTranslation()
  const { isCopied, copy } = useCopy(text, CONFIRMATION_TIME)
  return (
    <ActionButton
      isFull
      size="lg"
      icon={isCopied ? Check : Copy}
      onClick={async () => {
        const hasCopied = await copy()
        onCopied?.(hasCopied)
      }}
    >
      {t(`accountDetailSettings.advancedLogs.${isCopied ? 'copied' : 'copy'}`)}
    </ActionButton>
  )
}
