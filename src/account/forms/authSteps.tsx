import { type ReactNode, useEffect, useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { otpCodeLength, otpTtlSeconds } from '#/account/serverConfig';
import { ApiError, refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { AuthField } from '#/ui/fields/AuthField';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { passwordAcceptable, passwordScore } from './passwordScore';
import { isEmail } from './validators';

// What registration and password recovery have in common.

/** An address and the code that proves it. Server calls run one at a time, and `error` tells why the last one failed. */
export function useEmailProof(lang: string) {
  const [typedEmail, setTypedEmail] = useState('');
  const [touched, setTouched] = useState(false);
  const [code, setCode] = useState('');
  const [sentTo, setSentTo] = useState('');
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const explain = (type: string, failure: unknown): string => {
    if (failure instanceof ApiError) return refusalOf(failure) ?? t(lang, 'auth.network_error');
    logError(type, failure);
    return t(lang, 'auth.invalid_credentials');
  };

  /** A `last` call leaves the screen busy: the session closes it. */
  const run = async (type: string, call: () => Promise<void>, last = false) => {
    // The buttons are off meanwhile, but the Enter key is not.
    if (busy) return;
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

  const back = (to: () => void) => () => {
    setError(null);
    to();
  };

  const email = typedEmail.trim();
  const touch = () => setTouched(true);

  return {
    email,
    code,
    busy,
    error,
    setError,
    run,
    back,
    emailField: { value: typedEmail, onChange: setTypedEmail, touched, onTouch: touch },
    codeStep: { value: code, onChange: setCode, sentTo, error, busy },
    /** Marks a malformed address. */
    checkEmail() {
      touch();
      return isEmail(email);
    },
    expectCode(hint?: string) {
      setSentTo(hint ?? email);
      setCode('');
    },
  };
}

export function StepScreen({ title, onBack, children }: { title: string; onBack: () => void; children: ReactNode }) {
  return (
    <Page layout="step" title={title} onBack={onBack}>
      {children}
    </Page>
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

interface EmailProps {
  value: string;
  onChange: (text: string) => void;
  /** A malformed address is marked only when the user has left the field, or tried to go on. */
  touched: boolean;
  onTouch: () => void;
  onSubmit: () => void;
}

export function EmailField({ value, onChange, touched, onTouch, onSubmit }: EmailProps) {
  const lang = useLang();
  const malformed = touched && value.trim() !== '' && !isEmail(value);
  return (
    <AuthField
      autoComplete="username"
      label={t(lang, 'auth.identifier')}
      placeholder={t(lang, 'auth.identifier_placeholder')}
      keyboardType="email-address"
      autoFocus
      value={value}
      onChange={onChange}
      onBlur={onTouch}
      onSubmitEditing={onSubmit}
      error={malformed ? t(lang, 'forms.invalid_email') : null}
    />
  );
}

/** Counts by the clock: while the user reads the code in another app, this one's timers may stand still. */
function useCountdown(seconds: number): [secondsLeft: number, restart: () => void] {
  const [start, setStart] = useState(Date.now);
  const [now, setNow] = useState(start);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, []);
  const restart = () => {
    const moment = Date.now();
    setStart(moment);
    setNow(moment);
  };
  // Nobody waits for hours because the clock was put back.
  const elapsed = now < start ? seconds : (now - start) / 1000;
  return [Math.max(0, Math.ceil(seconds - elapsed)), restart];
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
  const complete = value.length === length;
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
        onSubmitEditing={() => complete && onComplete(value)}
        editable={!busy}
        autoFocus
        keyboardType="number-pad"
        autoComplete="one-time-code"
        placeholder={'•'.repeat(length)}
        placeholderTextColor={tokens.color.faint}
        style={[fieldStyle.control, s.code]}
      />
      <ErrorLine>{error}</ErrorLine>
      <Button label={t(lang, 'auth.verify')} busy={busy} disabled={!complete} onPress={() => onComplete(value)} />
      {onResend && (
        <Press reach={8} accessibilityRole="button" disabled={waiting || busy} style={s.resend} onPress={resend}>
          <Text style={[s.resendText, (waiting || busy) && s.resendWaiting]}>
            {waiting ? fill(t(lang, 'auth.code_resend_in'), { sec: secondsLeft }) : t(lang, 'auth.code_resend')}
          </Text>
        </Press>
      )}
    </>
  );
}

interface CodeStepProps extends Omit<CodeProps, 'lang' | 'length' | 'hint' | 'resendSeconds'> {
  sentTo: string;
  onBack: () => void;
}

export function CodeStep({ sentTo, onBack, ...code }: CodeStepProps) {
  const lang = useLang();
  const hint = fill(t(lang, 'auth.code_sent_to'), { email: sentTo });
  return (
    <StepScreen title={t(lang, 'auth.code_title')} onBack={onBack}>
      <CodeVerify {...code} lang={lang} hint={hint} length={otpCodeLength()} resendSeconds={otpTtlSeconds()} />
    </StepScreen>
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
    if (password.length < minLen) return fill(t(lang, 'auth.password_short'), { min: minLen });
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
        autoComplete="new-password"
        label={t(lang, 'auth.access_code')}
        secure
        autoFocus={autoFocusPassword}
        value={password}
        onChange={setPassword}
      />
      <PasswordStrengthBar password={password} minLen={minLen} lang={lang} />
      <AuthField
        autoComplete="new-password"
        label={t(lang, 'auth.access_code_confirm')}
        secure
        value={repeat}
        onChange={setRepeat}
        onSubmitEditing={submit}
      />
      <ErrorLine>{ownError ?? error}</ErrorLine>
      <Button label={submitLabel} busy={busy} onPress={submit} />
    </>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    intro: { marginBottom: 18, ...textStyle.paragraph, lineHeight: 21, color: color.dim },
    error: { marginBottom: 14, ...textStyle.detail, lineHeight: 17, color: color.dangerInk },
    code: { marginBottom: 16, paddingVertical: 14, textAlign: 'center', fontSize: 26, letterSpacing: 10 },
    resend: { alignSelf: 'center', marginTop: 22 },
    resendText: { ...textStyle.data, color: color.green },
    resendWaiting: { color: color.dim },
    strength: { marginTop: -5, marginBottom: 12 },
    segments: { flexDirection: 'row', gap: 5 },
    segment: { flex: 1, height: 4, borderRadius: 2 },
    strengthLabel: { marginTop: 5, ...textStyle.caption, letterSpacing: 1 },
  };
});
