import { PortfolioContentCard } from './portfolio-content-card.tsx'
import { UiAlert, type UiAlertType } from './ui-alert.tsx'
import { UiBox, UiStack } from './ui-box.ts'
import { UiLink } from './ui-link.tsx'
import { UiInfiniteLoader, UiProgressLoader } from './ui-loaders.tsx'

const types: UiAlertType[] = ['info', 'secondary', 'success', 'warning', 'error']

export const Alerts = () => (
  <UiStack flexDirection="column" rowGap={4}>
    {types.map(type => (
      <UiAlert key={type} type={type} title={`An alert of type ${type}`} />
    ))}
    <UiAlert
      title="Stake your coins"
      showIcon={false}
      renderContent={() => (
        <UiAlert.BodyText>
          You earn rewards while they stay yours.{' '}
          <UiAlert.UnderlinedText>How it works</UiAlert.UnderlinedText>
        </UiAlert.BodyText>
      )}
      renderRight={({ textProps }) => (
        <UiLink textProps={textProps} onClick={() => {}}>
          Start
        </UiLink>
      )}
    />
  </UiStack>
)

export const Loaders = () => (
  <UiStack columnGap={8} alignItems="center" height={96}>
    <UiInfiniteLoader />
    <UiInfiniteLoader size={96} color="neutral.c100" />
    {[0, 42.7, 100].map(progress => (
      <UiBox key={progress} position="relative" width={64} height={64}>
        <UiProgressLoader progress={progress} frontStrokeLinecap="round" />
      </UiBox>
    ))}
    <UiBox position="relative" width={64} height={64}>
      <UiProgressLoader infinite showPercentage={false} />
    </UiBox>
  </UiStack>
)

const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20"><circle cx="30" cy="10" r="8" fill="#8b50be"/></svg>',
)}`

export const ContentCards = () => (
  <UiStack columnGap={6} p={6} bg="background.default">
    <PortfolioContentCard
      width={440}
      tag="New"
      title="Stake your coins"
      description="You earn rewards while they stay yours."
      cta={
        <UiLink type="color" size="small" onClick={() => {}}>
          Start
        </UiLink>
      }
      image={picture}
      onClick={() => {}}
      onClose={() => {}}
    />
    <PortfolioContentCard width={320} title="Only a title" onClick={() => {}} />
  </UiStack>
)
