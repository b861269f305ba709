import { useEffect, useMemo, useState } from 'react'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'

type Review = Parameters<DeviceReview>[0]

const noFields: DeviceTransactionField[] = []

/** The rows that the device will show before it signs. Without them the user still sees the device. */
export function useDeviceTransactionConfig({
  account,
  parentAccount,
  transaction,
  status,
}: Review): { fields: DeviceTransactionField[]; loading: boolean } {
  const review = useMemo(
    () => ({ account, parentAccount, transaction, status }),
    [account, parentAccount, transaction, status],
  )
  const [answer, setAnswer] = useState<{ review: Review; fields: DeviceTransactionField[] }>()

  useEffect(() => {
    let isLatest = true
    loadFields(review).then(fields => isLatest && setAnswer({ review, fields }))
    return () => {
      isLatest = false
    }
  }, [review])

  const loading = answer?.review !== review
  return { fields: loading ? noFields : answer.fields, loading }
}

async function loadFields(review: Review): Promise<DeviceTransactionField[]> {
  try {
    const family = getFamilyOfAccount(review.account, review.parentAccount)
    const describe = await loadCoinModulePart(family, 'loadDeviceTxConfig')
    return (await describe?.(review)) ?? noFields
  } catch (error) {
    console.error('Failed to load device transaction config:', error)
    return noFields
  }
}
