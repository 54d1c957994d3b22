import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import type { Network } from './contract';

export const network: Network = {
  onChange(listener) {
    const report = (state: NetworkState) =>
      listener({ connected: state.isConnected ?? null, internetReachable: state.isInternetReachable ?? null });
    getNetworkStateAsync().then(report, () => {});
    const subscription = addNetworkStateListener(report);
    return () => subscription.remove();
  },
};
