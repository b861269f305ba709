import { startSandbox } from './sandbox.ts'

/** Prints the settings as one line of JSON and serves until it is stopped. */
const { settings, device } = await startSandbox()
device.configure({ answers: { answer: 'approve', after: 1500 } })
console.log(JSON.stringify(settings))
