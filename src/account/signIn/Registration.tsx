import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import * as account from '#/account/accountApi';
import { countryByName } from '#/account/countries';
import { CodeStep, EmailField, ErrorLine, PasswordSet, StepScreen, useEmailProof } from '#/account/forms/authSteps';
import { CountryField } from '#/account/forms/formFields';
import { AvatarPicker } from '#/account/profile/identity';
import { passwordMin } from '#/account/serverConfig';
import { useSession } from '#/account/session';
import { getAuthToken } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { AuthField } from '#/ui/fields/AuthField';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { useTexts } from '#/ui/fields/form';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export function SignUp({ onBack }: { onBack: () => void }) {
  const { lang, enter, signIn } = useSession();
  const proof = useEmailProof(lang);
  const { email, code, busy, error, setError, run, back } = proof;
  const [step, setStep] = useState<'form' | 'code' | 'details'>('form');
  const [accepted, setAccepted] = useState(false);
  const [terms, setTerms] = useState<string | null>(null);
  const [avatar, setAvatar] = useState<string | null>(null);
  const { texts: details, field } = useTexts({ callsign: '', firstName: '', lastName: '', country: '' });
  const [submitted, setSubmitted] = useState(false);

  useEffect(() => {
    void account.fetchTerms().then(setTerms);
  }, []);

  if (step === 'form') {
    const start = () => {
      if (!proof.checkEmail()) return;
      if (!accepted) return setError(t(lang, 'auth.terms_required'));
      void run('signup.start', async () => {
        proof.expectCode(await account.registerStart(email, lang));
        setStep('code');
      });
    };
    return (
      <StepScreen title={t(lang, 'auth.signup_title')} onBack={back(onBack)}>
        <EmailField {...proof.emailField} onSubmit={start} />
        <Text style={fieldStyle.label}>{t(lang, 'auth.terms_title')}</Text>
        <Terms lang={lang} text={terms} />
        <Press
          reach={6}
          accessibilityRole="checkbox"
          aria-checked={accepted}
          style={s.accept}
          onPress={() => setAccepted(!accepted)}
        >
          <View style={[s.box, accepted && s.boxTicked]}>{accepted && <Text style={s.tick}>✓</Text>}</View>
          <Text style={s.acceptText}>{t(lang, 'auth.terms_accept')}</Text>
        </Press>
        <ErrorLine>{error}</ErrorLine>
        <Button label={t(lang, 'auth.continue')} busy={busy} onPress={start} />
      </StepScreen>
    );
  }

  if (step === 'code') {
    return (
      <CodeStep
        onBack={back(() => setStep('form'))}
        {...proof.codeStep}
        onComplete={() =>
          void run('signup.verify', async () => {
            await account.registerVerify(email, code);
            setStep('details');
          })
        }
        onResend={() => void run('signup.resend', async () => void (await account.registerResend(email)))}
      />
    );
  }

  const missing = {
    callsign: !details.callsign.trim(),
    firstName: !details.firstName.trim(),
    lastName: !details.lastName.trim(),
    country: !countryByName(details.country),
  };
  const required = (name: keyof typeof details) => ({
    ...field(name),
    error: submitted && missing[name] ? t(lang, 'auth.required') : null,
  });
  const profileValid = () => {
    const valid = !Object.values(missing).includes(true);
    setSubmitted(true);
    setError(valid ? null : t(lang, 'auth.fields_required'));
    return valid;
  };
  const complete = async (password: string) => {
    let user = await account.registerComplete({
      email,
      code,
      password,
      callsign: details.callsign.trim(),
      name: `${details.firstName.trim()} ${details.lastName.trim()}`,
      country: details.country,
    });
    if (avatar) {
      user = await account.uploadAvatar(avatar).catch((failure) => {
        logError('signup.avatar', failure);
        return user;
      });
    }
    if (getAuthToken()) return enter(user);
    // The upload was refused along with the token. The account exists, so what is left to do is a sign-in.
    await signIn(email, password).catch(onBack);
  };
  return (
    <StepScreen title={t(lang, 'auth.signup_details_title')} onBack={back(() => setStep('code'))}>
      <PasswordSet
        lang={lang}
        minLen={passwordMin()}
        submitLabel={t(lang, 'auth.create_account')}
        busy={busy}
        error={error}
        autoFocusPassword={false}
        beforeSubmit={profileValid}
        onSubmit={(password) => void run('signup.complete', () => complete(password), true)}
      >
        <View style={s.avatar}>
          <AvatarPicker value={avatar} onChange={setAvatar} lang={lang} />
        </View>
        <AuthField
          {...required('callsign')}
          label={t(lang, 'auth.alias')}
          placeholder={t(lang, 'auth.alias_placeholder')}
          autoCapitalize="characters"
          autoFocus
        />
        <AuthField
          {...required('firstName')}
          autoComplete="given-name"
          label={t(lang, 'auth.first_name')}
          autoCapitalize="words"
        />
        <AuthField
          {...required('lastName')}
          autoComplete="family-name"
          label={t(lang, 'auth.last_name')}
          autoCapitalize="words"
        />
        <CountryField
          {...required('country')}
          label={t(lang, 'auth.country_origin')}
          placeholder={t(lang, 'auth.country_placeholder')}
        />
      </PasswordSet>
    </StepScreen>
  );
}

/** Null while they load, empty when they could not be loaded. */
function Terms({ lang, text }: { lang: string; text: string | null }) {
  return (
    <View style={s.terms}>
      {text === null ? (
        <View style={s.termsLoading}>
          <OpsLoader size={36} label={t(lang, 'auth.terms_loading')} />
          <Text style={s.termsText}>{t(lang, 'auth.terms_loading')}</Text>
        </View>
      ) : (
        <ScrollView nestedScrollEnabled contentContainerStyle={s.termsBody}>
          <Text style={s.termsText}>{text || t(lang, 'auth.terms_unavailable')}</Text>
        </ScrollView>
      )}
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    terms: {
      height: 220,
      marginBottom: 16,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
      overflow: 'hidden',
    },
    termsBody: { padding: 13 },
    termsLoading: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12 },
    termsText: { ...textStyle.hint, lineHeight: 18, color: color.dim },
    accept: { flexDirection: 'row', alignItems: 'flex-start', gap: 11, marginBottom: 20 },
    box: {
      width: 22,
      height: 22,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.xs,
    },
    boxTicked: { backgroundColor: color.green, borderColor: color.green },
    tick: { fontSize: 13, fontWeight: '700', color: color.onGreen },
    acceptText: { flex: 1, ...textStyle.note, lineHeight: 19, color: color.fg },
    avatar: { alignItems: 'center', marginBottom: 22 },
  };
});
