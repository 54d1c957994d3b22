import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { getUser, requireAuth } from '#/account/session';
import { isAuthError } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { inform } from '#/ui/dialogs/inform';
import { useStable } from '#/ui/hooks/useStable';
import { tellOfFailure, useOneAtATime } from '#/ui/hooks/useWriting';
import { NO_CHOICE, type RentalPackage } from './rental';
import { type Loadout, reserveGear, reservePackages, signupGame } from './requests';

export type Step = 'legal' | 'gear' | 'packages';

/** The road through a sign-up and its calls. Begun at "packages", it books or changes the gear of a slot. */
export function useSignup(gameId: string, firstStep: Step) {
  const lang = useLang();
  const navigation = useNavigation();
  const [step, setStep] = useState(firstStep);
  /** Null until they have come. */
  const [packages, setPackages] = useState<RentalPackage[] | null>(null);
  const [choice, setChoice] = useState(NO_CHOICE);
  const [busy, run] = useOneAtATime();

  // An answer may come after the user has left, and going back then would close the screen below.
  const close = useStable(() => navigation.isFocused() && navigation.goBack());

  // Without a session the sign-in covers this screen before they have come: they are asked for again on the return.
  useFocusEffect(
    useCallback(() => {
      if (firstStep !== 'packages' || packages) return;
      let open = true;
      reservePackages(gameId).then(
        ({ packages: offered, current }) => {
          if (!open) return;
          setPackages(offered);
          if (current.package_id !== null) setChoice({ packageId: current.package_id, picks: current.picks });
        },
        (error) => {
          logError('signup.flow.reserve.load', error);
          if (!open) return;
          close();
          tellOfFailure();
        },
      );
      return () => {
        open = false;
      };
    }, [gameId, firstStep, packages, close]),
  );

  const tell = (message: string | null, fallback: TextKey) =>
    inform(t(lang, 'signup.title'), message || t(lang, fallback));

  function tellOfError(error: unknown, type: string, fallback: TextKey): void {
    logError(type, error);
    // Whoever backs out of the sign-in when a session has ended could press for ever.
    if (isAuthError(error) && !getUser() && navigation.isFocused()) requireAuth();
    else tell(null, fallback);
  }

  async function signUp(loadout: Loadout, acceptedWaiver: boolean) {
    try {
      const { ok, message, status } = await signupGame(gameId, loadout, acceptedWaiver);
      if (!ok) return tell(message, 'signup.failed');
      const offered = loadout === 'rental' && status === 'going' ? (await reservePackages(gameId)).packages : [];
      if (offered.length === 0) return close();
      setPackages(offered);
      setStep('packages');
    } catch (error) {
      tellOfError(error, 'signup.flow.signup', 'signup.failed');
    }
  }

  async function reserve() {
    try {
      const { ok, message } = await reserveGear(gameId, choice.packageId, choice.picks);
      if (ok) close();
      else tell(message, 'signup.reserve_failed');
    } catch (error) {
      tellOfError(error, 'signup.flow.reserve', 'signup.reserve_failed');
    }
  }

  return {
    step,
    setStep,
    packages,
    choice,
    setChoice,
    busy,
    close,
    signUp: (loadout: Loadout, acceptedWaiver: boolean) => run(() => signUp(loadout, acceptedWaiver)),
    reserve: () => run(reserve),
  };
}
