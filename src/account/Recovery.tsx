import { useState } from 'react';
import { t } from '#/i18n/t';
import * as account from './accountApi';
import {
  CodeVerify,
  EmailField,
  ErrorLine,
  Intro,
  PasswordSet,
  StepScreen,
  SubmitButton,
  useServerStep,
} from './authSteps';
import { useSession } from './session';
import { isEmail } from './validators';

export function ForgotPassword({ onBack }: { onBack: () => void }) {
  const { lang, enter } = useSession();
  const { busy, error, setError, run } = useServerStep(lang);
  const [step, setStep] = useState<'email' | 'code' | 'password'>('email');
  const [typedEmail, setEmail] = useState('');
  const [touched, setTouched] = useState(false);
  const [code, setCode] = useState('');
  const [hint, setHint] = useState('');
  const email = typedEmail.trim();

  const back = (to: () => void) => () => {
    setError(null);
    to();
  };
  const start = () => {
    if (!isEmail(email)) return setTouched(true);
    void run('recover.start', async () => {
      const answer = await account.recoverStart(email);
      setHint(t(lang, 'auth.code_sent_to').replace(':email', answer?.email_hint ?? email));
      setCode('');
      setStep('code');
    });
  };

  if (step === 'email') {
    return (
      <StepScreen title={t(lang, 'auth.forgot_title')} onBack={back(onBack)}>
        <Intro>{t(lang, 'auth.forgot_intro')}</Intro>
        <EmailField value={typedEmail} onChange={setEmail} touched={touched} onTouch={() => setTouched(true)} />
        <ErrorLine>{error}</ErrorLine>
        <SubmitButton label={t(lang, 'auth.send_code')} busy={busy} onPress={start} />
      </StepScreen>
    );
  }

  if (step === 'code') {
    return (
      <StepScreen title={t(lang, 'auth.code_title')} onBack={back(() => setStep('email'))}>
        <CodeVerify
          lang={lang}
          length={account.otpCodeLength()}
          resendSeconds={account.otpTtlSeconds()}
          value={code}
          onChange={setCode}
          hint={hint}
          error={error}
          busy={busy}
          onComplete={() =>
            void run('recover.verify', async () => {
              await account.recoverVerify(email, code);
              setStep('password');
            })
          }
          onResend={start}
        />
      </StepScreen>
    );
  }

  return (
    <StepScreen title={t(lang, 'auth.reset_password')} onBack={back(() => setStep('code'))}>
      <PasswordSet
        lang={lang}
        minLen={account.passwordMin()}
        submitLabel={t(lang, 'auth.reset_password')}
        busy={busy}
        error={error}
        onSubmit={(password) =>
          void run('recover.reset', async () => enter(await account.recoverReset({ email, code, password })), true)
        }
      />
    </StepScreen>
  );
}
