import { z } from 'zod'
import { feature, params, texts } from '../feature-flag.ts'

const wallet40Params = () =>
  params({
    lazyOnboarding: z.boolean(),
    assetSection: z.boolean(),
    brazePlacement: z.boolean(),
    operationsList: z.boolean(),
    aggregatedAssets: z.boolean(),
    myWallet: z.boolean(),
    assetDiscoverability: z.boolean(),
    earnUpselling: z.boolean(),
    earnSimulator: z.boolean(),
  })

const wallet40 = {
  enabled: true,
  params: {
    lazyOnboarding: true,
    assetSection: true,
    brazePlacement: true,
    operationsList: true,
    aggregatedAssets: true,
    myWallet: true,
    assetDiscoverability: true,
  },
}

/** Which form of a screen people see. */
export const screenFeatures = {
  zvwWallet40: feature(
    'The newer layout of the wallet, section by section',
    wallet40Params,
    wallet40,
  ),
  zvnWallet40: feature('The newer layout of the wallet on mobile', wallet40Params, wallet40),
  accountDetail: feature('The newer account page', () => params({ excludedCurrencyIds: texts }), {
    enabled: true,
  }),
  zvkModularDrawer: feature(
    'One dialog picks asset, network and account',
    () =>
      params({
        searchDebounceTime: z.number(),
        add_account: z.boolean(),
        kova_app: z.boolean(),
        kova_apps_allowlist: texts,
        kova_apps_blocklist: texts,
        receive_flow: z.boolean(),
        send_flow: z.boolean(),
        enableModularization: z.boolean(),
        enableDialogDesktop: z.boolean(),
      }),
    {
      enabled: true,
      params: {
        add_account: true,
        kova_app: true,
        receive_flow: true,
        send_flow: true,
        enableModularization: true,
        enableDialogDesktop: true,
      },
    },
  ),
  zvwPayTab: feature(
    'Pay tab, with one of three forms of the card',
    () =>
      params({
        card_native: z.boolean(),
        card_kova_app: z.boolean(),
        card_disclaimer: z.boolean(),
      }),
    { enabled: true, params: { card_disclaimer: true } },
  ),
  zvwContacts: feature(
    'Address book',
    () =>
      params({
        newBadge: z.boolean(),
        eligibleAddressFamilies: texts,
        excludedCurrencyIds: texts,
      }),
    {
      enabled: true,
      params: { newBadge: true, eligibleAddressFamilies: ['evm'], excludedCurrencyIds: [] },
    },
  ),
  zvnContacts: feature('Address book on mobile', () =>
    params({
      newBadge: z.boolean(),
      eligibleAddressFamilies: texts,
      excludedCurrencyIds: texts,
    }),
  ),
  entryPointsServices: feature(
    'Services that the portfolio leads to, in order',
    () => params({ services: texts }),
    { enabled: false, params: { services: ['perps', 'borrow'] } },
  ),
  zvxNftEntryPoint: feature('Marketplaces that an account page leads to', () =>
    params({ chains: texts, magiceden: z.boolean(), opensea: z.boolean() }),
  ),
  zvxRobinhoodDisclaimer: feature('Notice on the pages of tokenised shares'),
  zvwDustFiltering: feature('Setting that hides token operations of small value', undefined, {
    enabled: true,
  }),
  addressPoisoningOperationsFilter: feature(
    'Families whose transfers of nothing are hidden; without it a variable names them',
    () => params({ families: texts }),
  ),
  zvkChatbotSupport: feature('The help settings lead to a chatbot in place of the questions page'),
  zvwBackupHub: feature('One page for every way to back up a device'),
  portfolioExchangeBanner: feature('A banner takes the place of the buy and swap buttons'),
}
