import { onOff, text } from '../env-definition.ts'

/** Runs without real hardware, services or users. Texts count as set when they are not empty. */
export const developmentEnvs = {
  MOCK: text('', 'Devices, accounts and services are made up; the text seeds the accounts'),
  MOCK_NO_BYPASS: onOff(false, 'With MOCK, the current device stays the connected one'),
  MOCK_OS_VERSION: text('', 'Operating system to report, as os@version'),
  MOCK_REMOTE_KOVA_MANIFEST: text('', 'JSON list of embedded apps to add to the catalogue'),
  MOCK_EXCHANGE_TEST_CONFIG: onOff(
    false,
    'mock the cryptoassets config and test partner (for the Exchange device app)',
  ),
  MOCK_EXCHANGE_TEST_PARTNER: onOff(false, 'change CAL partner context to test'),
  PLAYWRIGHT_RUN: onOff(false, 'The user interface is driven by a test: nothing moves by itself'),
  DISABLE_MOCK_POINTER_EVENTS: text('', 'true lets clicks pass through the mock controls'),
  ENABLE_REQUEST_MOCKING: text('', 'true starts the development mock server'),
  CHAINS_START_ANEW: onOff(false, 'The chains know of no earlier start: accounts are read anew'),
  DEVELOPER_TOOLS: onOff(false, 'Opens the page /devtools and the tools above every screen'),
  DEVELOPER_HUB_URL: text('', 'The hub that passes messages to and from the developer tools'),
  SEGMENT_TEST: text('', 'Analytics start in mock and test runs too'),

  MOCK_SERVER_TRANSPORT: onOff(false, 'Devices come from the mock device server'),
  MOCK_SERVER_URL: text('', 'Address of the mock device server'),
  MOCK_SERVER_SESSION: text('', 'Session to import into the mock device server, as JSON'),
  IMITRA_API_PORT: text('', 'Port of the device emulator'),
  IMITRA_DEVICE: text('', 'Model of the emulated device: pelloA, pelloC, tavro, mirel, pelloGen5'),
  OVERRIDE_MODELID: text('', 'Model that the device manager shows while nothing is connected'),

  SHOW_ETHEREUM_BRIDGE: text('', 'The experimental settings offer the Ethereum bridge'),
  DEBUG_LOTTIE: text('', 'The experimental settings offer the animation debugger'),
  DEBUG_POSTONBOARDINGHUB: text('', 'The experimental settings start the post-onboarding'),
  DEBUG_UPDATE: text('', 'The updater starts with a version to install'),
}
