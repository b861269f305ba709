import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { CardArtwork } from '#renderer/screens/card-pieces/face/card-artwork.tsx'
import { CardLoading } from '../card-loading.tsx'
import { CardAuthErrorDialog } from './card-auth-error-dialog.tsx'
import { CardSignInPage } from './card-sign-in-page.tsx'
import { PayCardLoginIntroDialog } from './pay-card-login-intro-dialog.tsx'
import { useCardSignIn } from './use-card-sign-in.ts'

/** For who has no card yet, or is not signed in to it. */
export function CardLoginView() {
  const { isResolving, isSessionLost, getCard, signIn, intro, page, error } = useCardSignIn()
  return (
    <div className="grid gap-24 md:grid-cols-2 xl:grid-cols-1">
      <CardArtwork />
      {isResolving ? (
        <CardLoading />
      ) : isSessionLost ? (
        <SignedOut signIn={signIn} />
      ) : (
        <Offer getCard={getCard} signIn={signIn} />
      )}
      <CardAuthErrorDialog {...error} />
      <PayCardLoginIntroDialog {...intro} />
      <CardSignInPage {...page} />
    </div>
  )
}

/** The user may have been about to freeze the card. */
function SignedOut({ signIn }: { signIn(): void }) {
  const { t } = useTranslation()
  return (
    <div role="alert" className="flex flex-col items-start gap-16">
      <div className="flex flex-col gap-8">
        <h3 className="heading-4-semi-bold text-balance">{t('payTab.card.login.lost.title')}</h3>
        <p className="body-2 text-pretty text-muted">{t('payTab.card.login.lost.description')}</p>
      </div>
      <ActionButton size="sm" data-testid="pay-card-sign-in-again" onClick={signIn}>
        {t('payTab.card.login.lost.signIn')}
      </ActionButton>
    </div>
  )
}

function Offer({ getCard, signIn }: { getCard(): void; signIn(): void }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-16">
      <div className="flex flex-col gap-8">
        <h3 className="heading-4-semi-bold text-balance">{t('payTab.card.login.headline')}</h3>
        <p className="body-2 text-pretty text-muted">{t('payTab.card.login.description')}</p>
      </div>
      <div className="flex flex-wrap gap-8">
        <ActionButton size="sm" data-testid="pay-card-login" onClick={getCard}>
          {t('payTab.card.login.getCard')}
        </ActionButton>
        <ActionButton
          size="sm"
          appearance="no-background"
          data-testid="pay-card-already-have-card"
          onClick={signIn}
        >
          {t('payTab.card.login.alreadyHaveCard')}
        </ActionButton>
      </div>
    </div>
  )
}
