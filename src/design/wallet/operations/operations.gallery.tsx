import { configureStore } from '@reduxjs/toolkit'
import { Provider } from 'react-redux'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { featureFlags } from '#core/feature-flags/feature-flags.ts'
import { generateMockAccount } from '#core/mock-bridge/mock-accounts.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { supplyFakeHost } from '../../older/kit/fake-host.ts'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { AddressCell } from './address-cell.tsx'
import { EditOperationPanel } from './edit-operation-panel.tsx'
import { operationGlyphs } from './operation-glyphs.ts'
import { OperationStatusIcon } from './operation-status-icon.tsx'
import { OperationTime } from './operation-time.tsx'
import { SplitAddress } from './split-address.tsx'

const bitcoin = getCryptoCurrencyById('bitcoin')
const account = await generateMockAccount('gallery', { currency: bitcoin, operationsSize: 5 })

const addresses = [
  'bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq',
  'EQBvW8Z5huBkMJYdnfAEM5JqTNkuWX3diqYENkWsIL0XggG_',
  'satoshi.eth',
  '0123456789',
]

export const Addresses = () => (
  <Box horizontal gap={48}>
    {[120, 240, 480].map(width => (
      <Box key={width} width={width} flow={2}>
        {addresses.map(address => (
          <SplitAddress key={address} value={address} ff="Inter" fontSize={3} />
        ))}
      </Box>
    ))}
  </Box>
)

export const Rows = () => (
  <Box flow={3} width={480}>
    {account.operations.map((operation, index) => (
      <Box key={operation.id} horizontal alignItems="center" gap={16}>
        <OperationStatusIcon type={operation.type} isConfirmed={index > 0} withTooltip />
        <OperationTime date={operation.date} />
        <AddressCell currency={bitcoin} operation={operation} />
      </Box>
    ))}
  </Box>
)

const types = Object.keys(operationGlyphs) as OperationType[]

export const Types = () => (
  <Box horizontal flexWrap="wrap" gap={16}>
    {types.map(type => (
      <Box key={type} horizontal gap={8} alignItems="center" width={220}>
        <OperationStatusIcon type={type} isConfirmed />
        <Text fontSize={2}>{type}</Text>
      </Box>
    ))}
  </Box>
)

export const States = () => (
  <Box horizontal gap={16}>
    <OperationStatusIcon type="IN" isConfirmed />
    <OperationStatusIcon type="IN" isConfirmed marketColor="marketDown_western" />
    <OperationStatusIcon type="IN" />
    <OperationStatusIcon type="OUT" />
    <OperationStatusIcon type="OUT" isConfirmed hasFailed />
  </Box>
)

registerCoinModules([
  {
    family: 'bitcoin',
    currencyIds: ['bitcoin'],
    loadSetup: async () => ({ accountBridge: {} as FamilyBridge, currencyBridge: {} }),
  } as unknown as CoinModuleDescriptor,
])

supplyFakeHost({
  getFamilyUiModule: () => ({
    handlesEditTransaction: () => ({ modalName: 'MODAL_EDIT', params: {} }),
  }),
})

const store = configureStore({ reducer: { featureFlags: featureFlags.reducer } })

export const Edit = () => (
  <Provider store={store}>
    <EditOperationPanel account={account} operation={account.operations[0] as Operation} />
  </Provider>
)
