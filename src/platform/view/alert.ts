import { Alert } from 'react-native';
import type { ShowAlert } from './contract';
import { showOwnAlert } from './ownAlert';

export { AlertHost } from './ownAlert';

/** The system's alert drops the rest without a word. */
const MOST_BUTTONS = 3;

export const showAlert: ShowAlert = (title, message, buttons) => {
  if (buttons && buttons.length > MOST_BUTTONS) return showOwnAlert(title, message, buttons);
  Alert.alert(title, message, buttons, {
    cancelable: true,
    onDismiss: () => buttons?.find(({ style }) => style === 'cancel')?.onPress?.(),
  });
};
