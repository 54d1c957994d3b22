/*
 * Signs in through Google's native library, which is configured once, when the module loads and a
 * client id is set. `signIn` tells giving up, which gives null, from failure, which throws.
 */
import { GoogleSignin, isErrorWithCode, statusCodes } from '@react-native-google-signin/google-signin';
import { appConfig } from '#/platform/system/appConfig';
import type { GoogleAccount } from './contract';

const webClientId = appConfig.googleWebClientId;
if (webClientId) GoogleSignin.configure({ webClientId });

/**
 * A sign-in that is already running counts as giving up too.
 */
const gaveUp = (error: unknown) =>
  isErrorWithCode(error) && (error.code === statusCodes.SIGN_IN_CANCELLED || error.code === statusCodes.IN_PROGRESS);

export const googleAccount: GoogleAccount = {
  isAvailable: () => webClientId !== null,
  async signIn() {
    // Outside the `try`, so that missing Play services reach the caller as an error.
    await GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: true });
    try {
      const answer = await GoogleSignin.signIn();
      return answer.type === 'success' ? answer.data.idToken : null;
    } catch (error) {
      if (gaveUp(error)) return null;
      throw error;
    }
  },
  async signOut() {
    await GoogleSignin.signOut();
  },
};
