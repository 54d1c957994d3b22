import { useState } from 'react';
import * as account from '#/account/accountApi';
import {
  CodeStep,
  EmailField,
  ErrorLine,
  Intro,
  PasswordSet,
  StepScreen,
  useEmailProof,
} from '#/account/forms/authSteps';
import { passwordMin } from '#/account/serverConfig';
import { useSession } from '#/account/session';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';

export function ForgotPassword({ onBack }: { onBack: () => void }) {
  const { lang, enter } = useSession();
  const proof = useEmailProof(lang);
  const { email, code, busy, error, run, back } = proof;
  const [step, setStep] = useState<'email' | 'code' | 'password'>('email');

  const start = () => {
    if (!proof.checkEmail()) return;
    void run('recover.start', async () => {
      proof.expectCode(await account.recoverStart(email));
      setStep('code');
    });
  };

  if (step === 'email') {
    return (
      <StepScreen title={t(lang, 'auth.forgot_title')} onBack={back(onBack)}>
        <Intro>{t(lang, 'auth.forgot_intro')}</Intro>
        <EmailField {...proof.emailField} onSubmit={start} />
        <ErrorLine>{error}</ErrorLine>
        <Button label={t(lang, 'auth.send_code')} busy={busy} onPress={start} />
      </StepScreen>
    );
  }

  if (step === 'code') {
    return (
      <CodeStep
        onBack={back(() => setStep('email'))}
        {...proof.codeStep}
        onComplete={() =>
          void run('recover.verify', async () => {
            await account.recoverVerify(email, code);
            setStep('password');
          })
        }
        onResend={start}
      />
    );
  }

  return (
    <StepScreen title={t(lang, 'auth.reset_password')} onBack={back(() => setStep('code'))}>
      <PasswordSet
        lang={lang}
        minLen={passwordMin()}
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
