/*
 * Shows one field as a titled page that scrolls through its sections, starting from a route that
 * carries just the field's public id. FieldPage loads the record through useReloadable and hands
 * it to the sections, which keep no copy and work out their texts from it on each render. Without
 * a record the page shows a loader while the load runs, and a retry panel when it is over.
 * Amenities and contact vanish when they have nothing to list; location, rules and safety keep
 * their headings whatever the record holds.
 */
import type { StackScreenProps } from '@react-navigation/stack';
import { useCallback } from 'react';
import { Image, Text, View } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { logError } from '#/core/diagnostics/log';
import type { StackParams } from '#/core/navigation/routes';
import { FactRow } from '#/games/FactRow';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { clipboard } from '#/platform/sharing/clipboard';
import { Button } from '#/ui/controls/Button';
import { inform } from '#/ui/dialogs/inform';
import { LoadFailed } from '#/ui/display/LoadFailed';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { useWriting } from '#/ui/hooks/useWriting';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { FieldMiniMap } from './FieldMiniMap';
import { addressLine, type Field, fieldDetail, positionOf, powerLimits } from './field';
import { contactLinks, openInMaps } from './fieldLinks';

interface Section {
  field: Field;
  lang: string;
}

/**
 * False gets a word of its own, so a thing that is not allowed is stated and not left blank.
 */
const yesNo = (lang: string, value: boolean) => t(lang, value ? 'field.yes' : 'field.no');
/**
 * Tests for null and not for a falsy value, so that a real 0 keeps its text: with the unit "km", 0
 * gives "0 km", while null stays null.
 */
const measure = (value: number | null, unit: string) => (value === null ? null : `${value} ${unit}`);

export function FieldDetail({ route }: StackScreenProps<StackParams, 'FieldDetail'>) {
  const id = route.params?.publicId ?? '';
  // The key binds the page's state to the id. When the route moves to another field, React mounts
  // a new page, and the record of the former field cannot show under the new id.
  return <FieldPage key={id} id={id} />;
}

function FieldPage({ id }: { id: string }) {
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  // The function stays the same until the id changes, so a mere render does not hand useReloadable
  // a new loader.
  const load = useCallback(async (): Promise<Field | null> => {
    try {
      return await fieldDetail(id);
    } catch (error) {
      logError('field.detail', error);
      // Thrown on after logging, so that useReloadable still sees a failed load. Swallowed here,
      // it would look like a load that succeeded without a field.
      throw error;
    }
  }, [id]);
  const { data: field, loading, reload } = useReloadable(load, null);

  // The record is tested before the loading flag, so a field that is there is shown even while
  // loading is true. Until there is one, the title is the general word for a field.
  return (
    <Page layout="fill" title={field?.name ?? t(lang, 'field.title')}>
      {field ? (
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: bottom + 28 }}
        >
          <Hero field={field} />
          <Location field={field} lang={lang} />
          <Rules field={field} lang={lang} />
          <Amenities field={field} lang={lang} />
          <Contact field={field} lang={lang} />
          <Safety field={field} lang={lang} />
        </ScrollView>
      ) : loading ? (
        <OpsLoader size={40} label={t(lang, 'common.loading')} style={s.loader} />
      ) : (
        <LoadFailed text={t(lang, 'field.load_failed')} onRetry={reload} />
      )}
    </Page>
  );
}

/**
 * Logo, type and description each drop out when null or empty. The name needs no such test, as the
 * schema rejects a record without one.
 */
function Hero({ field: { logo, name, type, description } }: { field: Field }) {
  return (
    <>
      <View style={s.hero}>
        {logo ? <Image source={{ uri: logo }} resizeMode="cover" style={s.logo} /> : null}
        <View style={s.grow}>
          <Text numberOfLines={2} style={s.name}>
            {name}
          </Text>
          {type ? <Text style={s.type}>{type.toUpperCase()}</Text> : null}
        </View>
      </View>
      {description ? <Text style={[s.paragraph, s.below]}>{description}</Text> : null}
    </>
  );
}

/**
 * Position and address are judged apart. Coordinates alone give the map and the maps button, an
 * address alone gives both buttons and no map, and with neither the buttons go and a text says
 * that the address is missing. Access notes show in each case.
 */
function Location({ field, lang }: Section) {
  const [, write] = useWriting('field.copy');
  const position = positionOf(field);
  const address = addressLine(field);
  const notes = field.location.access_notes;

  const copyAddress = () =>
    write(async () => {
      // The notice waits for the copy, so a copy that rejects never reports success.
      await clipboard.copy(address);
      inform(t(lang, 'field.copied'));
    });

  return (
    <>
      <SectionHeader label={t(lang, 'field.sec_location')} style={s.overMap} />
      {position && <FieldMiniMap {...position} />}
      <Text style={[s.paragraph, s.below]}>{address || t(lang, 'field.address_none')}</Text>
      {notes ? <Text style={s.notes}>{`${t(lang, 'field.access_notes')}: ${notes}`}</Text> : null}
      {(position !== null || address !== '') && (
        <View style={[s.buttons, s.below]}>
          {address ? (
            <Button
              label={t(lang, 'field.copy_address')}
              variant="neutral"
              size="sm"
              style={s.grow}
              onPress={copyAddress}
            />
          ) : null}
          <Button
            label={t(lang, 'field.open_in_maps')}
            variant="outline"
            size="sm"
            style={s.grow}
            onPress={() => openInMaps(field)}
          />
        </View>
      )}
    </>
  );
}

/**
 * Values with a unit go through measure, flags through yesNo, and the age and the zones are passed
 * as they are. Night games differ from the other flags: true becomes the word for yes, but false
 * is passed on as false and not as the word for no.
 */
function Rules({ field, lang }: Section) {
  const { rules, gameplay } = field;
  return (
    <>
      <SectionHeader label={t(lang, 'field.sec_rules')} />
      <FactRow label={t(lang, 'field.fps_limits')} value={powerLimits(field)} />
      <FactRow label={t(lang, 'field.med')} value={measure(rules.med_meters, t(lang, 'field.meters'))} />
      <FactRow label={t(lang, 'field.min_age')} value={rules.min_age} />
      <FactRow label={t(lang, 'field.roles')} value={rules.allowed_roles.join(', ').toUpperCase()} />
      <FactRow label={t(lang, 'field.biodegradable')} value={yesNo(lang, rules.biodegradable_bbs)} />
      <FactRow label={t(lang, 'field.fullauto')} value={yesNo(lang, rules.fullauto_allowed)} />
      <FactRow label={t(lang, 'field.pyro')} value={yesNo(lang, rules.pyro_allowed)} />
      <FactRow label={t(lang, 'field.hpa')} value={yesNo(lang, rules.hpa_allowed)} />
      <FactRow label={t(lang, 'field.night_games')} value={gameplay.night_games && t(lang, 'field.yes')} />
      <FactRow label={t(lang, 'field.area')} value={measure(gameplay.area_hectares, t(lang, 'field.hectares'))} />
      <FactRow label={t(lang, 'field.zones')} value={gameplay.zones} />
    </>
  );
}

function Amenities({ field: { amenities }, lang }: Section) {
  // Leaves before the heading is built, so that an empty list does not put a heading over nothing.
  if (amenities.length === 0) return null;
  return (
    <>
      <SectionHeader label={t(lang, 'field.sec_amenities')} />
      <Text style={s.paragraph}>{amenities.join(' · ')}</Text>
    </>
  );
}

function Contact({ field, lang }: Section) {
  // Empty ways are already left out here, and the labels differ from one another, so a label can
  // serve as the key of its row.
  const ways = contactLinks(field);
  // The contact's name does not count as a way to reach the field. A record with a name but no
  // phone, mail, site or handle loses the whole section, the name included.
  if (ways.length === 0) return null;
  return (
    <>
      <SectionHeader label={t(lang, 'field.sec_contact')} />
      <FactRow label="—" value={field.contact.contact_name} />
      {ways.map(({ label, value, open }) => (
        <FactRow key={label} label={label} value={value} onPress={open} />
      ))}
    </>
  );
}

/**
 * Has no early return: a missing insurance or a waiver that is not needed is worth telling, and
 * yesNo puts both in words. A hospital distance that is not known goes to its row as null.
 */
function Safety({ field: { safety }, lang }: Section) {
  return (
    <>
      <SectionHeader label={t(lang, 'field.sec_safety')} />
      <FactRow label={t(lang, 'field.insurance')} value={yesNo(lang, safety.has_insurance)} />
      <FactRow label={t(lang, 'field.hospital_km')} value={measure(safety.nearest_hospital_km, t(lang, 'field.km'))} />
      <FactRow label={t(lang, 'field.waiver_required')} value={yesNo(lang, safety.waiver_required)} />
    </>
  );
}

/**
 * The tokens are read inside the callback, so each run of it takes the values of that moment; read
 * outside, they would be fixed when the module loads. Keys that follow a spread text style
 * override it, as lineHeight does in paragraph, so their order matters.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    loader: { alignSelf: 'center', marginTop: 60 },
    hero: { flexDirection: 'row', alignItems: 'center', gap: 12 },
    logo: { width: 56, height: 56, backgroundColor: color.panel2, borderRadius: radius.xs },
    grow: { flex: 1 },
    name: { ...textStyle.headline, fontWeight: '700', color: color.fg },
    type: { marginTop: 2, ...textStyle.label, letterSpacing: 2, color: color.green },
    paragraph: { ...textStyle.paragraph, lineHeight: 21, color: color.fg },
    below: { marginTop: 12 },
    overMap: { marginBottom: 2 },
    notes: { marginTop: 6, ...textStyle.note, lineHeight: 19, color: color.dim },
    buttons: { flexDirection: 'row', gap: 10 },
  };
});
