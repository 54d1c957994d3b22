import { useEffect, useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { COUNTRIES, countryByCode, countryLabel, dialForCode, flagAndLabel } from '#/account/countries';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { AuthField } from '#/ui/fields/AuthField';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { OptionSheet } from '#/ui/fields/OptionSheet';
import type { Option } from '#/ui/fields/options';
import { PickerField } from '#/ui/fields/PickerField';
import { tokens } from '#/ui/theme';
import { formatPhoneAsYouType, isValidDate, isValidPhone, maskDate, nationalFromE164, toE164 } from './validators';

interface FieldProps {
  label: string;
  value: string;
  onChange: (value: string) => void;
}

interface ChoiceProps extends FieldProps {
  placeholder?: string;
  error?: string | null;
}

/** Every field of a form shares one list, made anew when the language changes. */
function perLanguage<Value>(make: (lang: string) => Value): (lang: string) => Value {
  let made: { lang: string; value: Value } | undefined;
  return (lang) => {
    if (made?.lang !== lang) made = { lang, value: make(lang) };
    return made.value;
  };
}

const countryOptions = perLanguage((lang): Option[] =>
  COUNTRIES.map((country) => ({
    value: country.name,
    label: flagAndLabel(country, lang),
    hint: country.dial,
    abbreviations: country.abbreviations,
  })),
);

const dialOptions = perLanguage((lang): Option[] => {
  const { compare } = new Intl.Collator(lang);
  return [...COUNTRIES]
    .sort((a, b) => compare(countryLabel(a, lang), countryLabel(b, lang)))
    .map((country) => ({ value: country.code, label: flagAndLabel(country, lang), hint: country.dial }));
});

interface PhoneFieldProps {
  label: string;
  /** In E.164 form. Read once: afterwards the field owns its text. */
  value: string;
  /** An invalid number comes as the empty text too, but with `valid` false: no reason to delete a stored one. */
  onChange: (phone: string, valid: boolean) => void;
  defaultCountry?: string;
  placeholder?: string;
  /** Marks an invalid number even before the user has left the field. */
  showInvalid?: boolean;
  /** "off" for somebody else's number: the device would offer the user's own. */
  autoComplete?: 'tel' | 'off';
}

export function PhoneField(props: PhoneFieldProps) {
  const { label, value, onChange, defaultCountry, placeholder, showInvalid, autoComplete = 'tel' } = props;
  const lang = useLang();
  const [country, setCountry] = useState(() => nationalFromE164(value).country || defaultCountry || 'AR');
  const [text, setText] = useState(() => formatPhoneAsYouType(nationalFromE164(value).national, country));
  const [choosing, setChoosing] = useState(false);
  const [touched, setTouched] = useState(false);
  const invalid = (touched || showInvalid) && !isValidPhone(text, country);
  const dial = dialForCode(country) || '—';

  const tell = (phone: string, from: string) => onChange(toE164(phone, from) ?? '', isValidPhone(phone, from));

  const edit = (typed: string) => {
    const formatted = formatPhoneAsYouType(typed, country);
    // Whoever deletes a bracket that formatting puts straight back would never get past it.
    const next = formatted === text && typed.length < text.length ? typed : formatted;
    if (next === text) return;
    setText(next);
    tell(next, country);
  };

  const choose = (code: string) => {
    setCountry(code);
    setChoosing(false);
    // An empty field may stand for a number that the server keeps to itself.
    if (text.trim() && code !== country) tell(text, code);
  };

  return (
    <View style={fieldStyle.wrap}>
      <Text style={fieldStyle.label}>{label}</Text>
      <View style={s.phone}>
        <Press
          accessibilityRole="button"
          accessibilityLabel={`${countryByCode(country)?.name ?? ''} ${dial}`}
          style={[fieldStyle.control, fieldStyle.row, s.dial]}
          onPress={() => setChoosing(true)}
        >
          <Text style={fieldStyle.value}>{dial}</Text>
          <Text style={fieldStyle.chev}>▸</Text>
        </Press>
        <TextInput
          accessibilityLabel={label}
          value={text}
          onChangeText={edit}
          onBlur={() => setTouched(true)}
          keyboardType="phone-pad"
          autoComplete={autoComplete}
          placeholder={placeholder}
          placeholderTextColor={tokens.color.faint}
          style={[fieldStyle.control, s.number, invalid && fieldStyle.controlError]}
        />
      </View>
      {invalid && <Text style={fieldStyle.error}>{t(lang, 'forms.invalid_phone')}</Text>}

      <OptionSheet
        visible={choosing}
        label={label}
        value={country}
        options={dialOptions(lang)}
        searchable={false}
        onPick={choose}
        onClose={() => setChoosing(false)}
      />
    </View>
  );
}

/** Its value is the English name of a country. */
export function CountryField(props: ChoiceProps) {
  const lang = useLang();
  return <PickerField {...props} options={countryOptions(lang)} />;
}

type FindRegions = (country: string) => string[];
let findRegions: FindRegions | undefined;

/** Undefined while the table loads. */
function useRegions(country: string): string[] | undefined {
  const [find, setFind] = useState(() => findRegions);
  useEffect(() => {
    if (findRegions) return;
    import('./regions').then(
      ({ regionsForCountryName }) => {
        findRegions = regionsForCountryName;
        setFind(() => regionsForCountryName);
      },
      // Without the table any region can be typed.
      () => setFind(() => () => []),
    );
  }, []);
  return find?.(country);
}

interface RegionFieldProps extends ChoiceProps {
  country: string;
}

export function RegionField({ country, ...props }: RegionFieldProps) {
  const regions = useRegions(country);
  if (!regions) return <PickerField {...props} options={[{ value: props.value, label: props.value }]} disabled />;
  if (regions.length === 0) return <AuthField {...props} autoCapitalize="words" />;
  return <PickerField {...props} options={regions.map((name) => ({ value: name, label: name }))} />;
}

interface DateFieldProps extends FieldProps {
  minYear?: number;
}

export function DateField({ label, value, onChange, minYear }: DateFieldProps) {
  const lang = useLang();
  const [touched, setTouched] = useState(false);
  const invalid = touched && value !== '' && !isValidDate(value, { minYear });
  return (
    <View style={fieldStyle.wrap}>
      <Text style={fieldStyle.label}>{label}</Text>
      <TextInput
        accessibilityLabel={label}
        value={value}
        onChangeText={(text) => onChange(maskDate(text))}
        onBlur={() => setTouched(true)}
        keyboardType="number-pad"
        maxLength={10}
        placeholder="YYYY-MM-DD"
        placeholderTextColor={tokens.color.faint}
        style={[fieldStyle.control, invalid && fieldStyle.controlError]}
      />
      {invalid && <Text style={fieldStyle.error}>{t(lang, 'forms.invalid_date')}</Text>}
    </View>
  );
}

const s = StyleSheet.create({
  phone: { flexDirection: 'row', gap: 8 },
  dial: { minWidth: 84, gap: 8 },
  number: { flex: 1, minWidth: 0 },
});
