import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { type ProfileFields, updateProfile } from '#/account/accountApi';
import { countryByName } from '#/account/countries';
import { ErrorLine, Intro } from '#/account/forms/authSteps';
import { CountryField, DateField, PhoneField, RegionField } from '#/account/forms/formFields';
import { useSession } from '#/account/session';
import type { User } from '#/account/user';
import { refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { AuthField } from '#/ui/fields/AuthField';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { Dropdown } from '#/ui/fields/NumField';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { themed, tokens } from '#/ui/theme';
import { AvatarPicker, useAvatarChange } from './identity';

const BLOOD_TYPES = ['O+', 'O-', 'A+', 'A-', 'B+', 'B-', 'AB+', 'AB-'].map((type) => ({ value: type, label: type }));

const PROFILE_FIELDS = ['name', 'callsign', 'birthdate', 'phone', 'country', 'region', 'city'] as const;
type ProfileField = (typeof PROFILE_FIELDS)[number];

/** The server keeps these to itself. They open empty, so emptying one that was touched clears it. */
type ReservedField =
  'emergency_contact_name' | 'emergency_contact_phone' | 'blood_type' | 'medical_notes' | 'org_name' | 'bio';

type Field = ProfileField | ReservedField;
type Values = Partial<Record<Field, string>>;

/** The rest is not sent: another device may have changed it since this one last heard from the server. */
function edited(values: Values, known: Values, mistyped: Field[]): Values {
  const fields = (Object.keys(values) as Field[]).filter((name) => values[name] !== known[name]);
  // Whatever region the server has belongs to the old country.
  if (fields.includes('country')) fields.push('region');
  return Object.fromEntries(fields.filter((name) => !mistyped.includes(name)).map((name) => [name, values[name]]));
}

/** What the server gets: null clears a value, and a field that is undefined is not sent. */
function profileChanges(values: Values): ProfileFields {
  const cleaned: Partial<Record<Field, string | null>> = {};
  for (const field of Object.keys(values) as Field[]) cleaned[field] = values[field]?.trim() || null;
  const { name, org_name, bio, ...others } = cleaned;
  const ofOrganizer = org_name !== undefined || bio !== undefined;
  return { ...others, name: name ?? undefined, organizer: ofOrganizer ? { org_name, bio } : undefined };
}

export function ProfileComplete() {
  const { user } = useSession();
  const navigation = useNavigation();
  // The session can end while the form is open. An empty screen would have no way out.
  useEffect(() => {
    if (!user && navigation.canGoBack()) navigation.goBack();
  }, [user, navigation]);
  return user ? <ProfileForm user={user} /> : null;
}

function ProfileForm({ user }: { user: User }) {
  const { lang, applyUser } = useSession();
  const navigation = useNavigation();
  const [values, setValues] = useState<Values>(() =>
    Object.fromEntries(PROFILE_FIELDS.map((field) => [field, user[field] ?? ''])),
  );
  const [known, setKnown] = useState(values);
  const [mistyped, setMistyped] = useState<Field[]>([]);
  const [showMistyped, setShowMistyped] = useState(false);
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const fail = (type: string, failure: unknown) => {
    logError(type, failure);
    setError(refusalOf(failure) ?? t(lang, 'auth.network_error'));
  };
  const avatar = useAvatarChange((failure) => fail('profile.avatar', failure));

  const set = (changes: Values) => setValues((current) => ({ ...current, ...changes }));
  const field = (name: Field) => ({
    value: values[name] ?? '',
    onChange: (text: string) => set({ [name]: text }),
  });
  const phone = (name: Field) => ({
    value: values[name] ?? '',
    defaultCountry: countryByName(values.country)?.code,
    showInvalid: showMistyped,
    onChange(number: string, valid: boolean) {
      set({ [name]: number });
      setMistyped((others) => [...others.filter((other) => other !== name), ...(valid ? [] : [name])]);
    },
  });

  const save = async () => {
    setSaving(true);
    setError(null);
    const sent = edited(values, known, mistyped);
    try {
      applyUser(await updateProfile(profileChanges(sent)));
    } catch (failure) {
      fail('profile.complete', failure);
      return setSaving(false);
    }
    if (mistyped.length === 0) {
      // Whoever went back while it was saving would be sent back twice.
      if (navigation.isFocused()) navigation.goBack();
      return;
    }
    setKnown({ ...known, ...sent });
    // The rest is saved, but whoever left now would believe that the number is too.
    setShowMistyped(true);
    setError(t(lang, 'forms.invalid_phone'));
    setSaving(false);
  };

  return (
    <ToolScaffold title={t(lang, 'profile.complete_title')}>
      <Intro>{t(lang, 'profile.complete_note')}</Intro>
      <AvatarPicker
        {...avatar}
        lang={lang}
        onChange={(uri) => {
          setError(null);
          void avatar.onChange(uri);
        }}
      />

      <SectionHeader label={t(lang, 'profile.section_identity')} />
      <AuthField label={t(lang, 'profile.name')} autoCapitalize="words" {...field('name')} />
      <AuthField label={t(lang, 'auth.callsign')} autoCapitalize="characters" {...field('callsign')} />
      <DateField label={t(lang, 'profile.birthdate')} {...field('birthdate')} />

      <SectionHeader label={t(lang, 'profile.section_contact')} />
      <PhoneField label={t(lang, 'profile.phone')} {...phone('phone')} />
      <CountryField
        label={t(lang, 'profile.country')}
        value={values.country ?? ''}
        onChange={(country) => country !== values.country && set({ country, region: '' })}
      />
      <RegionField label={t(lang, 'profile.region')} country={values.country ?? ''} {...field('region')} />
      <AuthField label={t(lang, 'profile.city')} autoCapitalize="words" {...field('city')} />

      <SectionHeader label={t(lang, 'profile.section_safety')} />
      <AuthField
        autoComplete="off"
        label={t(lang, 'profile.emergency_name')}
        autoCapitalize="words"
        {...field('emergency_contact_name')}
      />
      <PhoneField label={t(lang, 'profile.emergency_phone')} autoComplete="off" {...phone('emergency_contact_phone')} />
      <Dropdown
        label={t(lang, 'profile.blood_type')}
        labelStyle={fieldStyle.label}
        options={BLOOD_TYPES}
        {...field('blood_type')}
      />
      <View style={fieldStyle.wrap}>
        <Text style={fieldStyle.label}>{t(lang, 'profile.medical_notes')}</Text>
        <TextInput
          accessibilityLabel={t(lang, 'profile.medical_notes')}
          value={values.medical_notes ?? ''}
          onChangeText={field('medical_notes').onChange}
          multiline
          numberOfLines={3}
          placeholder={t(lang, 'profile.medical_hint')}
          placeholderTextColor={tokens.color.faint}
          style={[fieldStyle.control, s.notes]}
        />
      </View>

      {user.membership === 'organizer' && (
        <>
          <SectionHeader label={t(lang, 'profile.section_organizer')} />
          <AuthField label={t(lang, 'profile.org_name')} autoCapitalize="words" {...field('org_name')} />
          <AuthField label={t(lang, 'profile.bio')} autoCapitalize="sentences" {...field('bio')} />
        </>
      )}

      <View style={s.save}>
        <ErrorLine>{error}</ErrorLine>
        <Button label={t(lang, 'profile.save')} busy={saving} onPress={() => void save()} />
      </View>
    </ToolScaffold>
  );
}

const s = themed(() => ({
  notes: { minHeight: 72, textAlignVertical: 'top' },
  save: { marginTop: 10 },
}));
