import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { type CardLogin, startCardLogin } from '#packages/pay/card-api/card-login.ts'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import { EmbeddedAppWebview } from '#renderer/screens/platform/web-view/embedded-app-webview.tsx'

type Props = {
  isOpen: boolean
  onClose(): void
  onDone(login: CardLogin, address: string): Promise<void>
}

/** The issuer's own page asks for the password: the wallet never sees it. */
export function CardSignInPage({ isOpen, onClose, onDone }: Props) {
  const { t } = useTranslation()
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent
        aria-describedby={undefined}
        className="h-[90dvh] max-h-[720px] w-480 pb-0"
        data-testid="pay-card-sign-in"
      >
        <DialogHeader title={t('payTab.card.login.pageTitle')} onClose={onClose} />
        <div className="min-h-0 grow">{isOpen && <SignIn onDone={onDone} />}</div>
      </DialogContent>
    </Dialog>
  )
}

function SignIn({ onDone }: Pick<Props, 'onDone'>) {
  const [login] = useState(startCardLogin)
  return (
    <AppById appId={getEnv('CARD_BAANX_LOGIN_MANIFEST_ID')}>
      {manifest => (
        <EmbeddedAppWebview
          manifest={manifest}
          inputs={login.inputs}
          onStateChange={({ url }) => {
            if (url && login.isDone(url)) void onDone(login, url)
          }}
        />
      )}
    </AppById>
  )
}
