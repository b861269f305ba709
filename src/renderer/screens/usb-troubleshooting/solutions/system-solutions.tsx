import { useCopy } from '#core/browser/use-copy.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { Check, Copy, Desktop, Windows } from '#design/norva/icons/icon-set.tsx'
import { SolutionLayout } from './solution-layout.tsx'

export function WindowsSolution({ number = 1 }: { number?: number }) {
  const { t } = useTranslation()
  const root = 'connectTroubleshooting.steps.1.windows'
  return (
    <SolutionLayout
      number={number}
      icon={Windows}
      title={t(`${root}.title`)}
      steps={[0, 1, 2, 3].map(index => t(`${root}.bullets.${index}`))}
    />
  )
}

/** Linux lets only the administrator speak to a USB device, until a rule says otherwise. */
export function LinuxSolution({ number = 1 }: { number?: number }) {
  const { t } = useTranslation()
  const root = 'connectTroubleshooting.steps.1.linux'
  const command = getAccessCommand()
  return (
    <SolutionLayout
      number={number}
      icon={Desktop}
      title={t(`${root}.title`)}
      steps={[
        <div key="command" className="flex flex-col gap-12">
          {t(`${root}.bullets.0`)}
          {command && <CommandLine command={command} />}
        </div>,
        t(`${root}.bullets.1`),
      ]}
    />
  )
}

/** Nothing where the devices to talk to are not known. */
export function getAccessCommand(): string | undefined {
  const ids = getEnv('USB_VENDOR_IDS')
    .split(',')
    .filter(id => /^\s*\d+\s*$/.test(id))
  if (ids.length === 0) return undefined
  const rules = ids.map(id => {
    const vendor = Number(id).toString(16).padStart(4, '0')
    return `'KERNEL=="hidraw*", ATTRS{idVendor}=="${vendor}", TAG+="uaccess"'`
  })
  const file = '/etc/udev/rules.d/70-taliso.rules'
  return `printf '%s\\n' ${rules.join(' ')} | sudo tee ${file} && sudo udevadm control --reload-rules && sudo udevadm trigger`
}

function CommandLine({ command }: { command: string }) {
  const { t } = useTranslation()
  const { isCopied, copy } = useCopy(command)
  const Icon = isCopied ? Check : Copy
  return (
    <button
      type="button"
      aria-label={t(isCopied ? 'common.copied' : 'common.copy')}
      className="flex w-full cursor-pointer items-start gap-12 rounded-sm bg-muted p-12 text-start outline-focus hover:bg-muted-hover focus-visible:outline-2"
      onClick={copy}
    >
      <code className="min-w-0 grow font-mono text-[13px] leading-[20px] break-all">{command}</code>
      <Icon size={20} />
    </button>
  )
}
