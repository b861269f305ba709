import { expect, it } from 'vitest'
import { getUpsellDeviceEligibility, toSeenDeviceSummary } from './upsell-eligibility.ts'
import { decideUpsellModal } from './upsell-modal-decision.ts'

const now = new Date(2026, 2, 11, 0, 10)
const lateYesterday = new Date(2026, 2, 10, 23, 30)
const all = { models: { pelloA: true, pelloB: true, pelloC: true } }

it.each([
  [['pelloB', 'tavro'], all, { default: 0 }, 'touchscreen_seen'],
  [['umbra'], all, { default: 0 }, 'no_pello'],
  [['pelloB'], { models: { pelloA: true } }, { default: 0 }, 'model_disabled'],
  [['pelloA', 'pelloC'], { models: { pelloA: true } }, { default: 1 }, 'pelloA'],
  [['pelloB', 'pelloA'], all, { default: 1 }, 'pelloA'],
  [['pelloA', 'pelloB'], all, { default: 0, pelloB: 1 }, 'pelloB'],
  [['pelloA'], all, { default: 2 }, 'cooldown'],
  [['pelloA'], all, undefined, 'cooldown'],
])('owners of %j, asked %j after %j days: %s', (models, audience, cooldownDays, expected) => {
  const person = { ...toSeenDeviceSummary(models), onboardingDate: lateYesterday }
  const config = { audience, ...(cooldownDays && { cooldownDays }) }
  const answer = getUpsellDeviceEligibility(person, config, now)
  expect(answer.isEligible ? answer.deviceModelId : answer.reason).toBe(expected)
})

const daysAgo = (days: number) => now.getTime() - days * 86_400_000

it.each([
  [3, 2, 'throttled'],
  [3, 8, 'pelloA'],
  [2, 2, 'pelloA'],
])('seen %i times, last %i days ago: %s', (retriesModal, days, expected) => {
  const params = {
    opted_out: { enabled: true },
    modal: { enabled: true, killThreshold: 3, cadenceDays: 7 },
    audience: all,
    cooldownDays: { default: 0 },
  }
  const person = {
    ...toSeenDeviceSummary(['pelloA']),
    onboardingDate: null,
    variant: 'opted_out' as const,
    frequency: { retriesModal, lastSeenAt: daysAgo(days) },
  }
  const decide = (flag: Parameters<typeof decideUpsellModal>[1]) => {
    const answer = decideUpsellModal(person, flag, now)
    return answer.shouldShow ? answer.deviceModelId : answer.reason
  }
  expect(decide({ enabled: true, params })).toBe(expected)
  expect(decide({ enabled: true, params: { ...params, modal: {} } })).toBe('modal_disabled')
  expect(decide({ enabled: false, params })).toBe('feature_disabled')
})
