import { address, integer, jsonRecord, text } from '../env-definition.ts'

/** Where the wallet's own services are, and how their shared state is chosen. */
export const serviceEnvs = {
  CAL_SERVICE_URL: address('Crypto-assets service: tokens, certificates and signed descriptors'),
  CAL_REF: text('', 'Reference of the crypto-assets list to read, for example branch:next'),
  DYNAMIC_CAL_BASE_URL: address(
    'Signed descriptions of ERC-20 tokens, one file a chain. Nothing reads it yet',
  ),
  NFT_METADATA_SERVICE: address('Metadata service: signed names, account owners and collections'),
  NFT_METADATA_SERVICE_TEST: address('Metadata service that signs with test keys'),
  TRANSACTION_CHECK_URL: address('Service that looks for threats in what is about to be signed'),
  SIGNING_REPORT_URL: address('Service that takes reports of signatures'),
  SANCTIONED_ADDRESSES_URL: address('List of sanctioned addresses'),

  TALISO_COUNTERVALUES_API: address('Countervalues service'),
  TALISO_COUNTERVALUES_API_STAGING: address('Countervalues service, staging'),
  COINGECKO_API_URL: address('Market prices and the currencies to show them in'),
  ASSETS_DATA_API: address('Assets and networks as pickers and market lists group them'),
  ASSETS_DATA_API_STAGING: address('Assets and networks, staging'),
  ASSET_CDN_URL: address('Pictures of currencies and providers'),
  ZQ_ICONS_AVATARS_CDN_BASE_URL: address('Pictures of contacts'),

  WEBSITE_URL: address("The maker's web site"),
  SHOP_URL: address("The maker's shop"),
  SUPPORT_URL: address('Help pages and contact form'),
  PAGE_URLS: jsonRecord(
    'Pages on these sites, by subject ("contactSupport") or by the name of an error',
  ),

  USB_VENDOR_IDS: text('', 'USB vendor ids of the devices, in decimal, separated by commas'),
  MANAGER_API_BASE: address('Device manager: apps, firmware and languages of a device'),
  BASE_SOCKET_URL: address('Secure channel between a device and the manager (WebSocket)'),
  PUSH_DEVICES_SERVICE_URL: address('Registry of the devices that get notifications'),

  TRUSTCHAIN_API_PROD: address('Trustchain API Prod'),
  TRUSTCHAIN_API_STAGING: address('Trustchain API Staging'),
  CLOUD_SYNC_API_PROD: address('wallet sync api production base url'),
  CLOUD_SYNC_API_STAGING: address('wallet sync api staging base url'),

  KOVA_MANIFEST_API: address('Catalogue of embedded apps'),
  BUY_API_BASE: address('Currencies that can be bought'),
  SELL_API_BASE: address('Currencies that can be sold'),
  RAMP_ORIGIN: text('http://localhost:3000', 'Origin that these two let in'),
  SWAP_API_BASE: address('Swap service, with its version in the path (/v5)'),
  SWAP_USER_IP: text('', 'Address that the swap service takes for the location of the user'),

  CARD_BAANX_API_URL: address('Issuer of the payment card'),
  CARD_BAANX_CLIENT_KEY: text('', 'Key that names this app to the issuer of the payment card'),
  CARD_BAANX_HOSTED_UI: address('Pages of the issuer of the payment card'),
  CARD_BAANX_US_APP_ID: text('TALISO_US', 'Name of this app in the card service of the USA'),
  CARD_BAANX_LOGIN_MANIFEST_ID: text('baanx-login-url', 'Embedded app that signs in to the card'),
  CARD_BAANX_HOSTED_MANIFEST_ID: text(
    'baanx-hosted-url',
    'Embedded app with the pages of the card',
  ),
  CARD_OAUTH_REDIRECT_URI: text('', 'Page to which the sign-in to the card returns'),

  ANALYTICS_API_URL: address('Product analytics that speak the Segment protocol'),
  ANALYTICS_WRITE_KEY: text('', 'Key that names this app to the product analytics'),
  MONITORING_CLIENT: jsonRecord(
    'Monitoring by Datadog: clientToken, applicationId, site, service, env and, for a relay, proxy',
  ),
  ENGAGEMENT_CLIENT: jsonRecord(
    'Cards of news and offers: apiKey and baseUrl of Braze, or cardsUrl, where a plain list lies',
  ),
  REMOTE_CONFIG_PROJECT: jsonRecord(
    'Firebase project with the remote configuration: apiKey, authDomain, projectId, storageBucket, messagingSenderId, appId',
  ),

  STATUS_API_URL: address('Status page of the services'),
  STATUS_API_VERSION: integer(2, 'Version of the status page interface'),
  WALLETCONNECT_PROJECT_ID: text('', 'Project under which WalletConnect sessions are opened'),
  WALLETCONNECT_RELAY_URL: text(
    'wss://relay.walletconnect.org',
    'Socket that carries WalletConnect messages',
  ),
}
