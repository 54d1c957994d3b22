import { useEffect, useMemo, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { COUNTRIES, countryByCode, countryCodeFromProfile, flagAndLabel } from '#/account/countries';
import { useSession } from '#/account/session';
import { log, logError } from '#/core/diagnostics/log';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { clipboard } from '#/platform/sharing/clipboard';
import { links } from '#/platform/sharing/links';
import { FitText } from '#/platform/view/fitText';
import { PickerField } from '#/ui/fields/PickerField';
import { IconAid, IconFlame, IconShield, IconSiren } from '#/ui/icons';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { alpha, type Palette, themed, tokens } from '#/ui/theme';
import {
  cachedFix,
  type EmergencyFix,
  emergencyInfo,
  formatCoords,
  formatDegrees,
  pickCountry,
  resolveFix,
  telUri,
  UNIVERSAL_FALLBACK,
} from './emergencyNumbers';
import { EMERGENCY_NUMBERS, type Service } from './numbersTable';

const LOOKS: Record<Service, { Icon: typeof IconAid; color: keyof Palette }> = {
  emergency: { Icon: IconSiren, color: 'danger' },
  police: { Icon: IconShield, color: 'bravo' },
  medical: { Icon: IconAid, color: 'green' },
  fire: { Icon: IconFlame, color: 'amber' },
};

const dial = (number: string) => {
  links.open(telUri(number)).catch((error) => logError('emergency.dial', error));
};

export function Emergency() {
  const { lang, user } = useSession();
  const [manual, setManual] = useState<string | null>(null);
  const [choosing, setChoosing] = useState(false);
  const fix = useFix();

  const { code, source } = pickCountry({
    manual,
    gps: fix?.code ?? null,
    profile: countryCodeFromProfile(user?.country),
  });
  const country = countryByCode(code);
  const { rows, fallback } = useMemo(() => emergencyInfo(EMERGENCY_NUMBERS, code), [code]);
  const options = useMemo(
    () =>
      COUNTRIES.map((row) => ({
        value: row.code,
        label: flagAndLabel(row, lang),
        abbreviations: row.abbreviations,
      })),
    [lang],
  );

  return (
    <ToolScaffold title={t(lang, 'emergency.title')}>
      <Pressable
        accessibilityRole="button"
        aria-expanded={choosing}
        style={s.country}
        onPress={() => setChoosing(!choosing)}
      >
        <View style={s.fill}>
          <Text style={s.countryName}>
            {country ? flagAndLabel(country, lang).toUpperCase() : t(lang, 'emergency.unknown_country')}
          </Text>
          <Text style={s.source}>{t(lang, source ? `emergency.source_${source}` : 'emergency.change_country')}</Text>
        </View>
        <Text style={[s.chevron, choosing && s.chevronOpen]}>▾</Text>
      </Pressable>

      {choosing && (
        <PickerField
          label={t(lang, 'emergency.pick_country')}
          value={code ?? ''}
          options={options}
          onChange={(chosen) => {
            setManual(chosen);
            setChoosing(false);
          }}
        />
      )}

      {fallback && country && (
        <Text style={s.fallback}>
          {fill(t(lang, 'emergency.fallback_note'), { n: UNIVERSAL_FALLBACK[0], m: UNIVERSAL_FALLBACK[1] })}
        </Text>
      )}

      {rows.map(({ service, numbers }) => (
        <ServiceCard key={service} service={service} numbers={numbers} />
      ))}

      {fix && <Coordinates fix={fix} />}

      <Text style={s.hint}>{t(lang, 'emergency.dial_hint')}</Text>
      <Text style={s.hint}>{t(lang, 'emergency.disclaimer')}</Text>
    </ToolScaffold>
  );
}

function useFix(): EmergencyFix | null {
  const [fix, setFix] = useState<EmergencyFix | null>(null);
  useEffect(() => {
    const show = (found: EmergencyFix | null) => found && setFix(found);
    void cachedFix()
      .then(show)
      .then(() => resolveFix(show))
      .then(show);
  }, []);
  return fix;
}

function ServiceCard({ service, numbers: [main, ...others] }: { service: Service; numbers: string[] }) {
  const lang = useLang();
  const { Icon, color } = LOOKS[service];
  const tint = tokens.color[color];
  const name = t(lang, `emergency.service_${service}`);
  const action = (number: string) => ({
    accessibilityRole: 'button' as const,
    accessibilityLabel: `${name} ${number} — ${t(lang, 'emergency.call')}`,
    onPress: () => dial(number),
  });

  return (
    <View style={[s.card, { borderColor: tint }]}>
      <Pressable {...action(main)} style={({ pressed }) => [s.main, pressed && { backgroundColor: alpha(tint, 0.2) }]}>
        <View style={[s.icon, { borderColor: tint, backgroundColor: alpha(tint, 0.12) }]}>
          <Icon size={28} color={tint} />
        </View>
        <FitText numberOfLines={3} style={s.service}>
          {name}
        </FitText>
        {/* Large as it is: twice the size would leave its name no room. */}
        <Text maxFontSizeMultiplier={1.3} style={s.number}>
          {main}
        </Text>
      </Pressable>
      {others.length > 0 && (
        <View style={s.others}>
          {others.map((number) => (
            <Pressable
              key={number}
              {...action(number)}
              style={({ pressed }) => [s.pill, { borderColor: tint }, pressed && { backgroundColor: alpha(tint, 0.2) }]}
            >
              <Text style={s.pillNumber}>{number}</Text>
            </Pressable>
          ))}
        </View>
      )}
    </View>
  );
}

function Coordinates({ fix: { lat, lon, at, accuracyM } }: { fix: EmergencyFix }) {
  const lang = useLang();
  const [copied, setCopied] = useState('');
  const text = formatCoords(lat, lon);
  const label = t(lang, 'emergency.coords_label');

  const copy = () => {
    clipboard.copy(text).then(
      () => setCopied(text),
      (error) => log.warn('emergency.copy', error),
    );
  };

  return (
    <Pressable accessibilityRole="button" accessibilityLabel={`${label} ${text}`} style={s.coords} onPress={copy}>
      <Text style={s.coordsLabel}>{copied === text ? t(lang, 'emergency.coords_copied') : label}</Text>
      <Degrees name={t(lang, 'emergency.lat_label')} value={lat} />
      <Degrees name={t(lang, 'emergency.lon_label')} value={lon} />
      {/* Rescuers must not be sent to where the user was yesterday, nor to one point of the circle where the user may be. */}
      <Text style={s.time}>
        {accuracyM !== undefined && `± ${accuracyM} m  ·  `}
        {new Date(at).toLocaleString(lang, WHEN)}
      </Text>
    </Pressable>
  );
}

/** The month by its name: as a number it could be taken for the day, and an old position for one of today. */
const WHEN = { day: 'numeric', month: 'short', year: 'numeric', hour: '2-digit', minute: '2-digit' } as const;

const Degrees = ({ name, value }: { name: string; value: number }) => (
  <View style={s.degrees}>
    <Text style={s.axis}>{name}</Text>
    <Text selectable style={s.value}>
      {formatDegrees(value)}
    </Text>
  </View>
);

/** Sized for gloves and shaking hands. */
const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    fill: { flex: 1 },
    country: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      minHeight: 64,
      marginBottom: 14,
      paddingHorizontal: 14,
      paddingVertical: 10,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    countryName: { fontFamily: font.display, fontSize: 17, letterSpacing: 1, color: color.fg },
    source: { marginTop: 3, ...textStyle.label, color: color.dim },
    chevron: { fontFamily: font.mono, fontSize: 18, color: color.dim },
    chevronOpen: { color: color.green },
    fallback: {
      marginBottom: 14,
      padding: 12,
      ...textStyle.note,
      lineHeight: 18,
      color: color.fg,
      backgroundColor: alpha(color.amber, 0.1),
      borderWidth: 1,
      borderColor: color.amber,
      borderRadius: radius.sm,
    },
    card: {
      marginBottom: 14,
      backgroundColor: color.panel,
      borderWidth: 2,
      borderRadius: radius.md,
    },
    main: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 14,
      minHeight: 92,
      paddingHorizontal: 16,
      // Rounded itself: a card that clipped its corners would hide the focus ring.
      borderRadius: radius.md - 2,
    },
    icon: {
      width: 48,
      height: 48,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderRadius: radius.sm,
    },
    service: { flex: 1, fontFamily: font.displaySemi, fontSize: 16, color: color.fg },
    number: { fontFamily: font.display, fontSize: 40, fontWeight: '700', color: color.fg },
    others: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, padding: 14, paddingTop: 0 },
    pill: {
      minWidth: 96,
      minHeight: 56,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 18,
      borderWidth: 1,
      borderRadius: radius.pill,
    },
    pillNumber: { ...textStyle.headline, fontWeight: '700', color: color.fg },
    coords: {
      marginBottom: 14,
      padding: 14,
      gap: 6,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    coordsLabel: { ...textStyle.label, letterSpacing: 2, color: color.green },
    degrees: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
    axis: { ...textStyle.detail, letterSpacing: 1, color: color.dim },
    value: { fontFamily: font.mono, fontSize: 24, color: color.ink },
    time: { ...textStyle.detail, color: color.dim, textAlign: 'right' },
    hint: { marginBottom: 8, ...textStyle.hint, lineHeight: 17, color: color.dim },
  };
});
