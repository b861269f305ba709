import { useParams } from 'react-router'
import { getEnv } from '#core/env/env.ts'
import { RoutedApp } from '#renderer/screens/buy-sell/routed-app.tsx'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import { IssuerPage } from '../card/issuer-page.tsx'

/** An app of the payment card, such as "/card/cl-card". */
export default function CardAppRoute() {
  const { appId = '' } = useParams()
  const app = <RoutedApp appId={appId} basePath="/card" />
  if (appId !== getEnv('CARD_BAANX_HOSTED_MANIFEST_ID')) return app
  return (
    <AppById appId={appId}>
      {manifest => <IssuerPage manifest={manifest}>{app}</IssuerPage>}
    </AppById>
  )
}
