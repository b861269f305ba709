import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { generateMockAccount } from '#core/mock-bridge/mock-accounts.ts'
import { UiButton } from '../kit/elements/ui-button.tsx'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { uiIcons } from '../kit/icons/ui-icons.ts'
import { Box } from '../layout/box.tsx'
import { Alert } from './alert.tsx'
import { type AlertType, alertLooks } from './alert-looks.ts'
import { ErrorBanner } from './error-banner.tsx'
import { ErrorBody } from './error-body.tsx'
import { ErrorKindIcon } from './error-kind-icon.tsx'
import { InsufficientFundsWarning } from './insufficient-funds-warning.tsx'
import { ServiceStatusWarnings } from './service-status-warnings.tsx'

const helpUrls: Record<string, string> = { NotEnoughBalance: 'https://help.test/balance' }

supplyFakeHost({
  isCurrencyTradeable: () => true,
  getErrorHelpUrl: name => helpUrls[name],
  useServiceStatus: () => ({
    incidents: [
      {
        id: 'slow',
        name: 'Bitcoin payments are slow',
        incident_updates: [{ body: 'We are adding nodes. Payments arrive within the hour.' }],
        components: ['bitcoin'],
      },
      { id: 'new', name: 'Delays on Ethereum', incident_updates: [], components: ['ethereum'] },
    ],
  }),
})

export const Types = () => (
  <Box flow={3}>
    {(Object.keys(alertLooks) as AlertType[]).map(type => (
      <Alert key={type} type={type} learnMoreUrl="https://help.test">
        An alert of the type {type}.
      </Alert>
    ))}
  </Box>
)

export const Contents = () => (
  <Box flow={3}>
    <Alert title="With a title">
      The message stands below it. It goes on for long enough to need a second line on a page that
      is not very wide, and there it still keeps clear of the glyph on its left side.
    </Alert>
    <Alert type="secondary" small learnMoreOnRight learnMoreUrl="https://help.test">
      Small, with its link on the right
    </Alert>
    <Alert type="success" noIcon>
      Without a glyph
    </Alert>
    <Alert type="warning" rightContent={<UiButton variant="shade">Repair</UiButton>}>
      With a button
    </Alert>
    <Alert type="hint" bannerId="hint" learnMoreIsInternal onLearnMore={() => {}}>
      Can be dismissed.
    </Alert>
  </Box>
)

const Unheard = defineError('Unheard')

export const Errors = () => (
  <Box>
    <ErrorBanner error={new NotEnoughBalance()} />
    <ErrorBanner error={new Unheard()} fallback={{ title: 'A fallback title' }} warning />
    <ServiceStatusWarnings currencies={[getCryptoCurrencyById('bitcoin')]} />
  </Box>
)

const account = await generateMockAccount('gallery', {
  currency: getCryptoCurrencyById('ethereum'),
})

export const Fees = () => (
  <InsufficientFundsWarning
    account={account}
    gasPriceError={new NotEnoughBalance()}
    handleRequestClose={() => {}}
    trackingSource="sign flow"
  />
)

export const Body = () => (
  <ErrorBody
    Icon={uiIcons.NetworkErrorMedium}
    iconColor="error.c60"
    title="The device does not answer"
    description={'Unplug it and plug it in again.\nThen unlock it.'}
    list="1. Cable, 2. PIN"
    buttons={
      <>
        <UiButton variant="shade" outline>
          Save logs
        </UiButton>
        <UiButton variant="main">Try again</UiButton>
      </>
    }
  />
)

const kinds = ['DeviceNotOnboarded', 'UserRefusedAddress', 'NoSuchAppOnProvider']

export const Kinds = () => (
  <Box horizontal gap={24}>
    {[...kinds, 'ManagerDeviceLocked', 'Unheard'].map(name => (
      <ErrorKindIcon key={name} error={new (defineError(name))()} />
    ))}
  </Box>
)
