import { type ReactNode, useEffect, useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ApiError, isNetworkError } from '#/core/api';
import { logError } from '#/core/log';
import { t } from '#/i18n/t';
import { AuthField } from '#/ui/AuthField';
import { BackButton } from '#/ui/BackButton';
import { Button } from '#/ui/Button';
import { FormScroll } from '#/ui/FormScroll';
import { fieldStyle } from '#/ui/fieldStyle';
import { OpsLoader } from '#/ui/OpsLoader';
import { Press } from '#/ui/Press';
import { themed, tokens } from '#/ui/theme';
import { passwordAcceptable, passwordScore } from './passwordScore';
import { useSession } from './session';
import { isEmail } from './validators';

// What registration and password recovery have in common.

/** Runs the server calls of a screen one at a time, and keeps the text that tells why the last one failed. */
export function useServerStep(lang: string) {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const explain = (type: string, failure: unknown): string => {
    if (isNetworkError(failure)) return t(lang, 'auth.network_error');
    if (failure instanceof ApiError) return failure.message;
    logError(type, failure);
    return t(lang, 'auth.invalid_credentials');
  };

  /** A `last` call leaves the screen busy: the session closes it. */
  const run = async (type: string, call: () => Promise<void>, last = false) => {
    setBusy(true);
    setError(null);
    try {
      await call();
      if (!last) setBusy(false);
    } catch (failure) {
      setError(explain(type, failure));
      setBusy(false);
    }
  };

  return { busy, error, setError, run };
}

export function StepScreen({ title, onBack, children }: { title: string; onBack: () => void; children: ReactNode }) {
  const insets = useSafeAreaInsets();
  return (
    <FormScroll contentContainerStyle={[s.screen, { paddingTop: insets.top + 14, paddingBottom: insets.bottom + 32 }]}>
      <View style={s.head}>
        <BackButton onPress={onBack} />
        <Text accessibilityRole="header" style={s.title}>
          {title}
        </Text>
      </View>
      {children}
    </FormScroll>
  );
}

export const Intro = ({ children }: { children: string }) => <Text style={s.intro}>{children}</Text>;

export function ErrorLine({ children }: { children: string | null }) {
  return children ? (
    <Text accessibilityRole="alert" style={s.error}>
      {children}
    </Text>
  ) : null;
}

interface SubmitProps {
  label: string;
  onPress: () => void;
  /** Shows a loader in place of the label. */
  busy: boolean;
  busyLabel?: string;
  variant?: 'primary' | 'outline';
  disabled?: boolean;
}

export function SubmitButton({ label, busy, busyLabel, variant, disabled = false, onPress }: SubmitProps) {
  const color = variant === 'outline' ? tokens.color.green : tokens.color.onGreen;
  return (
    <Button
      label={busy ? '' : label}
      left={busy && <OpsLoader size={24} color={color} label={busyLabel} style={s.loader} />}
      variant={variant}
      disabled={busy || disabled}
      // The loader needs the button's full colour behind it.
      style={busy && s.busy}
      onPress={onPress}
    />
  );
}

interface EmailProps {
  value: string;
  onChange: (text: string) => void;
  /** A malformed address is marked only when the user has left the field, or tried to go on. */
  touched: boolean;
  onTouch: () => void;
}

export function EmailField({ value, onChange, touched, onTouch }: EmailProps) {
  const { lang } = useSession();
  const malformed = touched && value.trim() !== '' && !isEmail(value);
  return (
    <AuthField
      label={t(lang, 'auth.identifier')}
      placeholder={t(lang, 'auth.identifier_placeholder')}
      keyboardType="email-address"
      autoFocus
      value={value}
      onChange={onChange}
      onBlur={onTouch}
      error={malformed ? t(lang, 'forms.invalid_email') : null}
    />
  );
}

/** Counts by the clock: while the user reads the code in another app, this one's timers may stand still. */
function useCountdown(seconds: number): [secondsLeft: number, restart: () => void] {
  const [end, setEnd] = useState(() => Date.now() + seconds * 1000);
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, []);
  const restart = () => {
    setNow(Date.now());
    setEnd(Date.now() + seconds * 1000);
  };
  return [Math.max(0, Math.ceil((end - now) / 1000)), restart];
}

interface CodeProps {
  lang: string;
  length: number;
  value: string;
  onChange: (code: string) => void;
  onComplete: (code: string) => void;
  hint?: string;
  error?: string | null;
  busy: boolean;
  onResend?: () => void;
  resendSeconds?: number;
}

export function CodeVerify(props: CodeProps) {
  const { lang, length, value, onChange, onComplete, hint, error = null, busy, onResend, resendSeconds = 90 } = props;
  const [secondsLeft, restart] = useCountdown(resendSeconds);
  const waiting = secondsLeft > 0;
  const resend = () => {
    onResend?.();
    restart();
  };
  return (
    <>
      {hint ? <Intro>{hint}</Intro> : null}
      <TextInput
        accessibilityLabel={t(lang, 'auth.code_title')}
        value={value}
        onChangeText={(text) => onChange(text.replace(/[^0-9]/g, '').slice(0, length))}
        editable={!busy}
        autoFocus
        keyboardType="number-pad"
        autoComplete="one-time-code"
        placeholder={'•'.repeat(length)}
        placeholderTextColor={tokens.color.faint}
        style={[fieldStyle.control, s.code]}
      />
      <ErrorLine>{error}</ErrorLine>
      <SubmitButton
        label={t(lang, 'auth.verify')}
        busy={busy}
        disabled={value.length !== length}
        onPress={() => onComplete(value)}
      />
      {onResend && (
        <Press reach={8} accessibilityRole="button" disabled={waiting || busy} style={s.resend} onPress={resend}>
          <Text style={[s.resendText, (waiting || busy) && s.resendWaiting]}>
            {waiting
              ? t(lang, 'auth.code_resend_in').replace(':sec', String(secondsLeft))
              : t(lang, 'auth.code_resend')}
          </Text>
        </Press>
      )}
    </>
  );
}

export function PasswordStrengthBar({ password, minLen, lang }: { password: string; minLen: number; lang: string }) {
  const { danger, amber, green, borderSoft } = tokens.color;
  const score = passwordScore(password, minLen);
  const color = [danger, danger, amber, green, green][score];
  return (
    <View style={s.strength}>
      <View style={s.segments}>
        {[1, 2, 3, 4].map((step) => (
          <View key={step} style={[s.segment, { backgroundColor: step <= score ? color : borderSoft }]} />
        ))}
      </View>
      <Text style={[s.strengthLabel, { color }]}>{password ? t(lang, `auth.pw_strength_${score}`) : ' '}</Text>
    </View>
  );
}

interface PasswordProps {
  lang: string;
  minLen: number;
  submitLabel: string;
  busy: boolean;
  error: string | null;
  onSubmit: (password: string) => void;
  /** Stands above the password fields. */
  children?: ReactNode;
  autoFocusPassword?: boolean;
  /** Tells whether the rest of the form lets the submit go on. */
  beforeSubmit?: () => boolean;
}

export function PasswordSet(props: PasswordProps) {
  const { lang, minLen, submitLabel, busy, error, onSubmit, children, autoFocusPassword = true, beforeSubmit } = props;
  const [password, setPassword] = useState('');
  const [repeat, setRepeat] = useState('');
  const [ownError, setOwnError] = useState<string | null>(null);

  const fault = (): string | null => {
    if (password.length < minLen) return t(lang, 'auth.password_short').replace(':min', String(minLen));
    if (!passwordAcceptable(password, minLen)) return t(lang, 'auth.password_weak');
    return password === repeat ? null : t(lang, 'auth.password_mismatch');
  };
  const submit = () => {
    if (beforeSubmit && !beforeSubmit()) return setOwnError(null);
    const found = fault();
    setOwnError(found);
    if (!found) onSubmit(password);
  };

  return (
    <>
      {children}
      <AuthField
        label={t(lang, 'auth.access_code')}
        secure
        autoFocus={autoFocusPassword}
        value={password}
        onChange={setPassword}
      />
      <PasswordStrengthBar password={password} minLen={minLen} lang={lang} />
      <AuthField label={t(lang, 'auth.access_code_confirm')} secure value={repeat} onChange={setRepeat} />
      <ErrorLine>{ownError ?? error}</ErrorLine>
      <SubmitButton label={submitLabel} busy={busy} onPress={submit} />
    </>
  );
}

const s = themed(() => {
  const { color, font } = tokens;
  return {
    screen: { paddingHorizontal: 22 },
    head: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 24 },
    title: { flex: 1, fontFamily: font.display, fontSize: 20, letterSpacing: 1, color: color.fg },
    intro: { marginBottom: 18, fontFamily: font.body, fontSize: 14, lineHeight: 21, color: color.dim },
    error: { marginBottom: 14, fontFamily: font.mono, fontSize: 12, lineHeight: 17, color: color.dangerInk },
    busy: { opacity: 1 },
    loader: { marginVertical: -3 },
    code: { marginBottom: 16, paddingVertical: 14, textAlign: 'center', fontSize: 26, letterSpacing: 10 },
    resend: { alignSelf: 'center', marginTop: 22 },
    resendText: { fontFamily: font.mono, fontSize: 13, color: color.green },
    resendWaiting: { color: color.dim },
    strength: { marginTop: -5, marginBottom: 12 },
    segments: { flexDirection: 'row', gap: 5 },
    segment: { flex: 1, height: 4, borderRadius: 2 },
    strengthLabel: { marginTop: 5, fontFamily: font.mono, fontSize: 10, letterSpacing: 1 },
  };
});
