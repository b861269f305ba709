import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'

export const tronMockBridge = createMockBridge({ family: 'tron', fee: 0 })
