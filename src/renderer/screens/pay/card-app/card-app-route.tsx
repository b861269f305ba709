import { useParams } from 'react-router'
import { RoutedApp } from '#renderer/screens/buy-sell/routed-app.tsx'

/** An app of the payment card, such as "/card/cl-card". */
export default function CardAppRoute() {
  const { appId = '' } = useParams()
  return <RoutedApp appId={appId} basePath="/card" />
}
