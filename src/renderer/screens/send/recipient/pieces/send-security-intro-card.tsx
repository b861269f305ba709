import { useId, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  ChevronDown,
  ChevronUp,
  Coins,
  Eye,
  Information,
  ShieldCheck,
} from '#design/norva/icons/icon-set.tsx'

const tips = { compatibility: ShieldCheck, review: Eye, smallAmount: Coins }

/** How to send without losing anything, for those who want to read it. */
export function SendSecurityIntroCard() {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const tipsId = useId()
  const Chevron = isOpen ? ChevronUp : ChevronDown
  return (
    <section className="mt-auto rounded-md bg-surface text-base">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={tipsId}
        data-testid="send-security-intro"
        className="flex w-full cursor-pointer items-center gap-12 rounded-md p-12 text-start outline-focus focus-visible:outline-2"
        onClick={() => setOpen(!isOpen)}
      >
        <Information size={20} />
        <span className="grow body-2-semi-bold">{t('newSendFlow.securityInfo.title')}</span>
        <Chevron size={20} className="text-muted" />
      </button>
      <ul id={tipsId} hidden={!isOpen} className="space-y-12 px-12 pb-12">
        {Object.entries(tips).map(([tip, Icon]) => (
          <li key={tip} className="flex gap-12 body-3 text-muted">
            <Icon size={20} className="shrink-0" />
            {t(`newSendFlow.securityInfo.items.${tip}`)}
          </li>
        ))}
      </ul>
    </section>
  )
}
