import { Alert } from 'react-native';
import type { ShowAlert } from './contract';

export const showAlert: ShowAlert = (title, message, buttons) =>
  Alert.alert(title, message, buttons, {
    cancelable: true,
    onDismiss: () => buttons?.find(({ style }) => style === 'cancel')?.onPress?.(),
  });

/** Android draws its own alerts. */
export const AlertHost = () => null;
