import { useState } from 'react'
import { Provider } from 'react-redux'
import { xrpFamily } from '#coins/xrp/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { useBridgeTransaction } from '#core/transactions/use-bridge-transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import { QRCode } from '#design/wallet/indicators/qr-code.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AmountField } from './amount/amount-field.tsx'
import { MemoTagInfo } from './memo-tag/memo-tag-info.tsx'
import { CameraView } from './recipient/qr-code-reader.tsx'
import { RecipientField } from './recipient/recipient-field.tsx'

setEnv('MOCK', 'gallery')
registerCoinModules([xrpFamily])

const dollar = findFiatCurrency('USD') as FiatCurrency
const currency = getCryptoCurrencyById('ripple')
const account = makeTestAccount('rSenderSenderSenderSenderSender', {
  currency,
  balance: new BigNumber(1_234_500_000),
})

function createStoreWithRates() {
  const store = createStore()
  const latest = { price: 0.53, time: 0 }
  store.dispatch(receiveRates({ [countervaluePairId({ from: currency, to: dollar })]: { latest } }))
  return store
}

function Form() {
  const { transaction, status, bridgePending, setTransaction } = useBridgeTransaction(
    undefined,
    () => ({ account }),
  )
  if (!transaction) return null
  const fields = {
    account,
    transaction,
    status,
    bridgePending,
    onChangeTransaction: setTransaction,
  }
  return (
    <Box flow={4} width={460}>
      <RecipientField {...fields} />
      <AmountField {...fields} withUseMaxLabel />
      <MemoTagInfo />
      <output data-testid="transaction">
        {transaction.recipient} {transaction.amount.toFixed()}
      </output>
    </Box>
  )
}

export function Fields() {
  const [store] = useState(createStoreWithRates)
  return (
    <Provider store={store}>
      <Form />
    </Provider>
  )
}

/** A camera that looks at a code. */
export function Camera() {
  const [text, setText] = useState('')
  return (
    <Box horizontal flow={4}>
      <QRCode data="ripple:rShop?amount=2" />
      <Box width={200}>
        <CameraView openCamera={filmCode} onPick={setText} />
      </Box>
      <output data-testid="code">{text}</output>
    </Box>
  )
}

export const NoCamera = () => (
  <Box width={300}>
    <CameraView openCamera={() => Promise.reject(new Error('no camera'))} onPick={() => {}} />
  </Box>
)

async function filmCode(): Promise<MediaStream> {
  const film = Object.assign(document.createElement('canvas'), { width: 480, height: 360 })
  const drawing = film.getContext('2d') as CanvasRenderingContext2D
  const code = document.querySelector('canvas') as HTMLCanvasElement
  // A picture that never changes is not sent.
  const timer = setInterval(() => {
    drawing.fillStyle = 'white'
    drawing.fillRect(0, 0, 480, 360)
    drawing.drawImage(code, 140, 80, 200, 200)
  }, 50)
  const stream = film.captureStream()
  Object.assign(globalThis, { stream }) // for the test, as the video that shows it is soon gone
  const [track] = stream.getTracks()
  const stop = track?.stop.bind(track)
  if (track && stop)
    track.stop = () => {
      clearInterval(timer)
      stop()
    }
  return stream
}
