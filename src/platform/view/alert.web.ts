export { AlertHost, showOwnAlert as showAlert } from './ownAlert';
