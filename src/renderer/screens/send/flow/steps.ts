/** The step ids, each under its own name. */
export const SEND_FLOW_STEP = {
  RECIPIENT: 'RECIPIENT',
  BALANCE_TYPE: 'BALANCE_TYPE',
  BALANCE_TYPE_SYNC: 'BALANCE_TYPE_SYNC',
  SKIP_MEMO_CONFIRMATION: 'SKIP_MEMO_CONFIRMATION',
  RECENT_HISTORY: 'RECENT_HISTORY',
  ADD_CONTACT: 'ADD_CONTACT',
  ADD_NEW_CONTACT: 'ADD_NEW_CONTACT',
  ADD_TO_EXISTING_CONTACT: 'ADD_TO_EXISTING_CONTACT',
  AMOUNT: 'AMOUNT',
  CUSTOM_FEES: 'CUSTOM_FEES',
  COIN_CONTROL: 'COIN_CONTROL',
  SIGNATURE: 'SIGNATURE',
  CONFIRMATION: 'CONFIRMATION',
  PAY_SUCCESS: 'PAY_SUCCESS',
  FEE_PAYMENT: 'FEE_PAYMENT',
  SPONSORED_RENT_SIGNATURE: 'SPONSORED_RENT_SIGNATURE',
  SPONSORED_POLLING: 'SPONSORED_POLLING',
  SPONSORED_FAILURE: 'SPONSORED_FAILURE',
} as const
export type SendFlowStep = keyof typeof SEND_FLOW_STEP

/** Where the flow was started, as far as it makes a difference. */
export const SEND_FLOW_SOURCE = { PAY: 'pay' } as const

/** How the dialog frames a step. */
export type SendStepConfig = {
  id: SendFlowStep
  /** Back leads to the step that the user came from, if there is one. */
  canGoBack?: boolean
  showTitle?: boolean
  titleKey?: string
  /** Whether the header shows the available balance. */
  showAvailable?: boolean
  /** "fit" is as high as the content. */
  height?: 'fit' | 'fixed'
  /** A side step, which lies over the one that it was opened from. */
  floating?: boolean
  headerDensity?: 'expanded'
  /** The header carries the recipient's address field. */
  addressInput?: boolean
}

type Look = Omit<SendStepConfig, 'id'>

const sideStep: Look = { canGoBack: true, showAvailable: false, floating: true }
const untitled: Look = { canGoBack: false, showTitle: false, height: 'fit' }
const sponsored: Look = { canGoBack: false, showAvailable: false, height: 'fit', floating: true }

const looks: Record<SendFlowStep, Look> = {
  BALANCE_TYPE: {
    canGoBack: false,
    showTitle: true,
    titleKey: 'newSendFlow.balanceType.title',
    showAvailable: false,
    height: 'fit',
  },
  BALANCE_TYPE_SYNC: untitled,
  RECIPIENT: { canGoBack: true, addressInput: true },
  SKIP_MEMO_CONFIRMATION: {
    ...sideStep,
    titleKey: 'newSendFlow.skipMemo.title',
    height: 'fit',
    headerDensity: 'expanded',
  },
  RECENT_HISTORY: { ...sideStep, showTitle: false, height: 'fit' },
  ADD_CONTACT: { ...sideStep, showTitle: false, height: 'fit' },
  ADD_NEW_CONTACT: {
    ...sideStep,
    titleKey: 'contacts.addContact',
    height: 'fit',
    headerDensity: 'expanded',
  },
  ADD_TO_EXISTING_CONTACT: {
    ...sideStep,
    titleKey: 'newSendFlow.addContact.selectContact',
    headerDensity: 'expanded',
  },
  AMOUNT: { canGoBack: true, height: 'fit', addressInput: true },
  CUSTOM_FEES: { ...sideStep, titleKey: 'newSendFlow.customFees.title' },
  FEE_PAYMENT: { ...sideStep, titleKey: 'newSendFlow.feePayment.title', height: 'fit' },
  SPONSORED_RENT_SIGNATURE: {
    ...sponsored,
    titleKey: 'newSendFlow.sponsoredRentSignature.title',
  },
  SPONSORED_POLLING: { ...untitled, floating: true },
  SPONSORED_FAILURE: { ...sponsored, titleKey: 'newSendFlow.sponsoredFailure.title' },
  COIN_CONTROL: { canGoBack: true, titleKey: 'newSendFlow.coinControl.title', floating: true },
  SIGNATURE: untitled,
  CONFIRMATION: untitled,
  PAY_SUCCESS: untitled,
}

export const SEND_FLOW_STEP_CONFIG = Object.fromEntries(
  Object.entries(looks).map(([id, look]) => [id, { id, ...look }]),
) as Record<SendFlowStep, SendStepConfig>
