export type NetworkStatus = { isConnected: boolean; isInternetReachable: boolean }

export async function getNetworkStatus(): Promise<NetworkStatus> {
  const isConnected = navigator.onLine
  return { isConnected, isInternetReachable: isConnected }
}
