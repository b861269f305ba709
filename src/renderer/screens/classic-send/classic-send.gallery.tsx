import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { Box } from '#design/older/layout/box.tsx'
import { explainSendError } from '#renderer/screens/flow-frame/signing/explain-send-error.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { SendFeeModeSelector } from './amount/send-fee-mode-selector.tsx'
import { BroadcastErrorHelp } from './confirmation/broadcast-error-help.tsx'

const account = makeTestAccount('0x1')
const urls = {
  faq: 'https://example.com',
  txBroadcastErrors: { badTxns: '', blobsLimit: '', txnMempoolConflict: '' },
}

function Failure({ name, message }: { name: string; message: string }) {
  const error = Object.assign(new Error(message), { name })
  const explanation = explainSendError({ error, signed: true, account, urls })
  return (
    <Box width={460}>{explanation.isBroadcastError && <BroadcastErrorHelp {...explanation} />}</Box>
  )
}

function Store({ children }: { children: ReactNode }) {
  const [store] = useState(createStore)
  return <Provider store={store}>{children}</Provider>
}

export const SignedButNotSent = () => (
  <Store>
    <Box horizontal gap={40}>
      <Failure name="TalisoAPI4xx" message="txn-mempool-conflict" />
      <Failure name="NetworkDown" message="The request timed out" />
    </Box>
  </Store>
)

export function FeeMode() {
  const [isAdvanced, setAdvanced] = useState(false)
  return (
    <Store>
      <Box width={460}>
        <SendFeeModeSelector isAdvanceMode={isAdvanced} setAdvanceMode={setAdvanced} />
      </Box>
    </Store>
  )
}
