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
