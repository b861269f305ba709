import { useId, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { SideDrawer } from '#design/older/drawer/side-drawer.tsx'
import { PlatformAppHeader } from '#design/wallet/currency/platform-app-header.tsx'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { dismissedDisclaimersSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import {
  closePlatformAppDrawer,
  type PlatformAppDrawerPayload,
  platformAppDrawerSelector,
} from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useFindManifest } from '../manifests/manifest-providers.tsx'
import { EmbeddedAppDisclaimerBody } from './embedded-app-disclaimer-body.tsx'

/** What the wallet says of an embedded app, before it opens or when the user asks. */
export function PlatformAppDrawer() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { isOpen, payload } = useAppSelector(platformAppDrawerSelector)
  const isOurs = payload?.type === 'DAPP_INFO' || payload?.type === 'DAPP_DISCLAIMER'
  const close = () => void dispatch(closePlatformAppDrawer())
  return (
    <SideDrawer
      isOpen={isOpen && isOurs}
      direction="left"
      title={payload?.title ? t(payload.title) : undefined}
      onRequestClose={close}
    >
      {isDisclaimer(payload) && <Disclaimer {...payload} onClose={close} />}
      {payload?.type === 'DAPP_INFO' && 'manifest' in payload && <AppFacts {...payload.manifest} />}
    </SideDrawer>
  )
}

type DisclaimerPayload = Extract<PlatformAppDrawerPayload, { type: 'DAPP_DISCLAIMER' }>

const isDisclaimer = (payload?: PlatformAppDrawerPayload): payload is DisclaimerPayload =>
  payload?.type === 'DAPP_DISCLAIMER'

function Disclaimer(props: DisclaimerPayload & { onClose(): void }) {
  const { manifest, disclaimerId, next, onClose } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const dismissed = useAppSelector(dismissedDisclaimersSelector)
  const [isLast, setLast] = useState(false)
  const checkboxId = useId()

  function open() {
    if (isLast) {
      dispatch(updateSettings({ dismissedDisclaimers: [...dismissed, disclaimerId] }))
    }
    onClose()
    next()
  }

  return (
    <div className="flex min-h-0 grow flex-col overflow-y-auto">
      <EmbeddedAppDisclaimerBody manifest={manifest} />
      <div className="mt-auto flex flex-col gap-16 p-24">
        <label
          htmlFor={checkboxId}
          className="flex cursor-pointer items-center gap-12 body-2 text-base"
        >
          <Checkbox id={checkboxId} checked={isLast} onCheckedChange={setLast} />
          {t('platform.disclaimer.checkbox')}
        </label>
        <ActionButton onClick={open}>
          {t('platform.disclaimer.open', { name: manifest.name })}
        </ActionButton>
      </div>
    </div>
  )
}

function AppFacts({ id }: { id: string }) {
  const { t } = useTranslation()
  const manifest = useFindManifest()(id)
  if (!manifest) return null
  const { homepageUrl } = manifest
  return (
    <div className="flex min-h-0 grow flex-col gap-24 overflow-y-auto p-24">
      <PlatformAppHeader manifest={manifest} />
      <Link appearance="accent" size="sm" isExternal onClick={() => openURL(homepageUrl)}>
        {t('platform.app.informations.website')}
      </Link>
    </div>
  )
}
