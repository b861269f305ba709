import { provideZcashNative } from '#coins/zcash/native/native-access.ts'
import { familyUiModule as bitcoinModule } from '#renderer/families/bitcoin/module.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { ZcashAppEffects } from './app-effects.tsx'
import { ZcashOperationAddressCell, ZcashOperationDetails } from './operation-pieces.tsx'
import { ZcashPrivateReceiveBlock } from './receive/private-address.tsx'
import { AmountMemo } from './send/amount-memo.tsx'
import { ZcashMemoField } from './send/memo-field.tsx'
import { RecipientNotice } from './send/recipient-notice.tsx'
import { getSelfTransferTarget, isSelfTransfer, SelfTransferSwitch } from './send/self-transfer.tsx'
import { TransferSource } from './send/transfer-source.tsx'

// The page loads this as soon as there is a Zcash account.
provideZcashNative(() => getWindowBridge().zcash)

const { sendAmountFields: _feeRates, ...shared } = bitcoinModule
const pools = ['SAPLING', 'ORCHARD', 'IRONWOOD']
const privateTypes = pools.flatMap(pool => [`SHIELDED_TX_${pool}_IN`, `SHIELDED_TX_${pool}_OUT`])

export const familyUiModule: FamilyUiModule = {
  ...shared,
  AppEffects: ZcashAppEffects,
  AccountPageSection: lazyPart(() => import('./private-balance/private-balance-section.tsx')),
  operationDetails: {
    addressCell: Object.fromEntries(
      [...privateTypes, 'SHIELDED_TX_INTERNAL', 'OUT'].map(type => [
        type,
        ZcashOperationAddressCell,
      ]),
    ),
    OperationDetailsExtra: ZcashOperationDetails,
  },
  SendStepRecipientFromSelector: TransferSource,
  SendStepAboveRecipientInput: SelfTransferSwitch,
  sendRecipientFields: { component: ZcashMemoField, fields: ['transaction', 'account'] },
  getSelfTransferTarget,
  isSelfTransfer,
  SendRecipientNotice: RecipientNotice,
  SendAmountFooterRow: AmountMemo,
  StepReceiveFundsPostAlert: ZcashPrivateReceiveBlock,
}
