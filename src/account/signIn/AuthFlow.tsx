import { useEffect, useRef, useState } from 'react';
import { Image, Text, type TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { signInWithGoogle } from '#/account/accountApi';
import {
  authenticate,
  googleGetIdToken,
  googleSsoAvailable,
  isAvailable,
  readToken,
} from '#/account/deviceCredentials';
import { ErrorLine } from '#/account/forms/authSteps';
import { useSession } from '#/account/session';
import { ApiError, isNetworkError } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { AuthField } from '#/ui/fields/AuthField';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { FormScroll } from '#/ui/page/FormScroll';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import logo from '../../../assets/brand/logo.png';
import { Fingerprint } from './Fingerprint';
import { ForgotPassword } from './Recovery';
import { SignUp } from './Registration';

export function AuthFlow() {
  const [screen, setScreen] = useState<'login' | 'signup' | 'forgot'>('login');
  const toLogin = () => setScreen('login');
  if (screen === 'signup') return <SignUp onBack={toLogin} />;
  if (screen === 'forgot') return <ForgotPassword onBack={toLogin} />;
  return <Login onSignup={() => setScreen('signup')} onForgot={() => setScreen('forgot')} />;
}

interface LoginProps {
  onSignup: () => void;
  onForgot: () => void;
}

function Login({ onSignup, onForgot }: LoginProps) {
  const { lang, biometricEnabled } = useSession();
  const insets = useSafeAreaInsets();
  const [view, setView] = useState<'checking' | 'bio' | 'password'>('checking');

  useEffect(() => {
    let open = true;
    // Only looks whether there is a token: a guest's requests must not carry it.
    const canUnlock = async () => biometricEnabled && (await isAvailable()) && (await readToken()) !== null;
    void canUnlock().then((can) => open && setView(can ? 'bio' : 'password'));
    return () => {
      open = false;
    };
  }, [biometricEnabled]);

  return (
    <FormScroll contentContainerStyle={[s.screen, { paddingTop: insets.top + 24, paddingBottom: insets.bottom + 24 }]}>
      <View style={s.head}>
        <Image source={logo} style={s.logo} />
        <Text accessibilityRole="header" style={s.name}>
          Halvorex
        </Text>
        <Text style={s.tagline}>{t(lang, 'common.app_tagline')}</Text>
      </View>
      {view === 'bio' && <Unlock onPassword={() => setView('password')} />}
      {view === 'password' && <PasswordForm onSignup={onSignup} onForgot={onForgot} />}
      <View style={s.below} />
    </FormScroll>
  );
}

function Unlock({ onPassword }: { onPassword: () => void }) {
  const { lang, unlock } = useSession();
  const [asking, run] = useOneAtATime();

  const ask = async () => {
    const prompt = { promptMessage: t(lang, 'common.lock_prompt'), cancelLabel: t(lang, 'common.lock_use_password') };
    if (!(await authenticate(prompt))) return;
    await unlock();
    if ((await readToken()) === null) onPassword();
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: it asks by itself once, on opening
  useEffect(() => void run(ask), []);

  return (
    <View style={s.unlock}>
      <Fingerprint />
      <Text style={s.unlockTitle}>{t(lang, 'common.lock_title')}</Text>
      <Button
        label={t(lang, 'common.lock_unlock')}
        variant="outline"
        disabled={asking}
        style={s.stretch}
        onPress={() => run(ask)}
      />
      <Press reach={12} accessibilityRole="button" onPress={onPassword}>
        <Text style={s.link}>{t(lang, 'common.lock_use_password')}</Text>
      </Press>
    </View>
  );
}

function PasswordForm({ onSignup, onForgot }: LoginProps) {
  const { lang, signIn, enter } = useSession();
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [signingIn, run] = useOneAtATime();
  // Apart from the other: Google's window can stay open for as long as it likes.
  const [withGoogle, runGoogle] = useOneAtATime();
  const [error, setError] = useState<string | null>(null);
  const passwordInput = useRef<TextInput>(null);

  const submit = async () => {
    setError(null);
    try {
      await signIn(email.trim(), password);
    } catch (failure) {
      if (!(failure instanceof ApiError)) logError('login.submit', failure);
      setError(t(lang, isNetworkError(failure) ? 'auth.network_error' : 'auth.invalid_credentials'));
    }
  };

  const google = async () => {
    setError(null);
    try {
      const answer = await googleGetIdToken();
      if (answer !== 'cancelled') await enter(await signInWithGoogle(answer.idToken));
    } catch (failure) {
      if (!isNetworkError(failure)) logError('login.google', failure);
      setError(t(lang, isNetworkError(failure) ? 'auth.network_error' : 'auth.google_error'));
    }
  };

  return (
    <View>
      <AuthField
        autoComplete="username"
        label={t(lang, 'auth.identifier')}
        placeholder={t(lang, 'auth.identifier_placeholder')}
        keyboardType="email-address"
        value={email}
        onChange={setEmail}
        onSubmitEditing={() => passwordInput.current?.focus()}
      />
      <AuthField
        autoComplete="current-password"
        ref={passwordInput}
        label={t(lang, 'auth.access_code')}
        placeholder="••••••••••"
        secure
        value={password}
        onChange={setPassword}
        onSubmitEditing={() => run(submit)}
      />
      <ErrorLine>{error}</ErrorLine>
      <View style={s.buttons}>
        <Button
          label={t(lang, 'auth.sign_in')}
          busy={signingIn}
          busyLabel={t(lang, 'auth.signing_in')}
          onPress={() => run(submit)}
        />
        {googleSsoAvailable() && (
          <Button
            label={t(lang, 'auth.continue_google')}
            variant="outline"
            busy={withGoogle}
            onPress={() => runGoogle(google)}
          />
        )}
        <View style={s.row}>
          <SmallButton label={t(lang, 'auth.register_operator')} color={tokens.color.green} onPress={onSignup} />
          <SmallButton label={t(lang, 'auth.recover_access')} color={tokens.color.amber} onPress={onForgot} />
        </View>
      </View>
    </View>
  );
}

function SmallButton({ label, color, onPress }: { label: string; color: string; onPress: () => void }) {
  return (
    <Press reach={4} accessibilityRole="button" style={[s.small, { borderColor: color }]} onPress={onPress}>
      <Text style={[s.smallLabel, { color }]}>{label}</Text>
    </Press>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    screen: { paddingHorizontal: 22 },
    head: { flexGrow: 3, alignItems: 'center', justifyContent: 'center', paddingBottom: 28 },
    logo: { width: 112, height: 112 },
    name: {
      marginTop: 6,
      fontFamily: font.display,
      fontSize: 30,
      fontWeight: '700',
      letterSpacing: 2,
      color: color.fg,
    },
    tagline: { marginTop: 6, textAlign: 'center', ...textStyle.caption, letterSpacing: 3, color: color.dim },
    // The last button above also takes touches a little below itself.
    below: { flexGrow: 2, pointerEvents: 'none' },

    unlock: { alignItems: 'center', gap: 22 },
    unlockTitle: { textAlign: 'center', ...textStyle.heading, letterSpacing: 2, color: color.fg },
    stretch: { alignSelf: 'stretch' },
    link: { ...textStyle.data, color: color.dim },

    buttons: { gap: 12, marginTop: 4 },
    row: { flexDirection: 'row', gap: 10 },
    small: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 8,
      paddingVertical: 12,
      borderWidth: 1,
      borderRadius: radius.sm,
    },
    smallLabel: { textAlign: 'center', ...textStyle.detail },
  };
});
