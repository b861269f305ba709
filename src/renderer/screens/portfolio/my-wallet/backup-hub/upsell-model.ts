import { isSmallModel, type SmallModelId } from '#renderer/engagement/upsell/upgrade-program.ts'

const touchscreenModels = ['tavro', 'mirel', 'kyra']

/** The small device of someone who never had a touchscreen. */
export function findUpsellModel(
  seenModelIds: readonly string[],
  lastSeenModelId: string | undefined,
): SmallModelId | undefined {
  if (seenModelIds.some(id => touchscreenModels.includes(id))) return undefined
  return [lastSeenModelId ?? '', ...seenModelIds].find(isSmallModel)
}
