import { Alert } from 'react-native';
import type { ShowAlert } from './contract';
import { shieldScreens, showOwnAlert } from './ownAlert';

export { AlertHost } from './ownAlert';

/** The system's alert drops the rest without a word. */
const MOST_BUTTONS = 3;

const shielding = (react?: () => void) => () => {
  shieldScreens();
  react?.();
};

export const showAlert: ShowAlert = (title, message, buttons) => {
  if (buttons && buttons.length > MOST_BUTTONS) return showOwnAlert(title, message, buttons);
  const shielded = buttons?.map((button) => ({ ...button, onPress: shielding(button.onPress) }));
  const cancel = buttons?.find(({ style }) => style === 'cancel');
  Alert.alert(title, message, shielded, { cancelable: true, onDismiss: shielding(cancel?.onPress) });
};
