import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'

export const nearMockBridge = createMockBridge({ family: 'near', fee: 1e21 })
