import { useNavigation } from '@react-navigation/native';
import { type ComponentType, useEffect, useRef, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useSession } from '#/account/session';
import { useHopupConfig } from '#/ballistics/hopupStore';
import type { RauCategory } from '#/ballistics/rau';
import { fmtDisp, U } from '#/ballistics/units';
import { MarcadoraChip } from '#/equipment/MarcadoraChip';
import { strongestOf } from '#/equipment/registry/reading';
import { activeMarcadora, useEquipment } from '#/equipment/registry/store';
import { useLang, useUnits } from '#/i18n/current';
import { fieldText, fmt, num } from '#/i18n/numbers';
import { type TextKey, t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { LinkRow } from '#/ui/controls/LinkRow';
import { Hatch } from '#/ui/display/Hatch';
import { RauSwatch, rauInk } from '#/ui/display/RauSwatch';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { NumField } from '#/ui/fields/NumField';
import {
  IconBattery,
  IconChrono,
  IconCompass,
  IconEnergy,
  type IconProps,
  IconRange,
  IconTrajectory,
} from '#/ui/icons';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { categoryTexts, checkPower, medText, overLimitText, type PowerCheck } from './rules/powerCheck';
import { hasRegulationDoc, regulationCategories, resolveRegulation, useRegulation } from './rules/regulation';

/** Dark enough for the light theme and light enough for the dark one. */
export const TILE = {
  orange: '#cf6a12',
  yellow: '#a98207',
  green: '#2f9656',
  sky: '#1f8fb0',
  blue: '#4a7ce0',
  violet: '#9a62d6',
} as const;

interface Tile {
  tool: string;
  Icon: ComponentType<IconProps>;
  title: TextKey;
  color: string;
}

const TOOL_TILES: Tile[] = [
  { tool: 'hopup', Icon: IconTrajectory, title: 'tools.hop_card_title', color: TILE.orange },
  { tool: 'energy', Icon: IconEnergy, title: 'tools.energy_title', color: TILE.yellow },
  { tool: 'range', Icon: IconRange, title: 'tools.range_title', color: TILE.sky },
  { tool: 'chrono', Icon: IconChrono, title: 'tools.chrono_title', color: TILE.violet },
  { tool: 'battery', Icon: IconBattery, title: 'tools.battery_title', color: TILE.green },
  { tool: 'compass', Icon: IconCompass, title: 'tools.compass_title', color: TILE.blue },
];

/** Japanese would wrap anywhere, and leave the last sign of a word on a line of its own. */
const linesFor = (title: string) => (/[ -]/.test(title) ? 3 : 1);

type Resource = {
  label: TextKey;
  /** Comes with the ruleset of the player's country. */
  ofCountry?: boolean;
} & ({ tool: string } | { route: 'PhoneMount' });

const RESOURCE_LINKS: Resource[] = [
  { label: 'tools.res_rules', tool: 'rules', ofCountry: true },
  { label: 'tools.res_categories', tool: 'rau', ofCountry: true },
  { label: 'tools.res_phonetic', tool: 'phonetic' },
  { label: 'signals.res_label', tool: 'signals' },
  { label: 'tools.res_phone_mount', route: 'PhoneMount' },
];

export function Utilities() {
  const { lang, user } = useSession();
  const navigation = useNavigation();
  useRegulation();
  const country = user?.country;
  useEffect(() => {
    void resolveRegulation(country, lang);
  }, [country, lang]);

  return (
    <ToolScaffold title={t(lang, 'tools.title')}>
      <MarcadoraChip />
      <QuickPower />
      <View style={s.tiles}>
        {TOOL_TILES.map(({ tool, Icon, title, color }) => (
          <Pressable
            key={tool}
            accessibilityRole="button"
            style={({ pressed }) => [s.tile, { borderColor: color }, pressed && s.pressed]}
            onPress={() => navigation.navigate('UtilityTool', { tool })}
          >
            <Hatch color={color} opacity={0.3} wash={0.05} />
            <Icon size={24} color={color} />
            <FitText numberOfLines={linesFor(t(lang, title))} style={s.tileTitle}>
              {t(lang, title)}
            </FitText>
          </Pressable>
        ))}
      </View>

      <SectionHeader label={t(lang, 'tools.resources')} />
      {RESOURCE_LINKS.filter(({ ofCountry }) => !ofCountry || hasRegulationDoc()).map((link) => (
        <LinkRow
          key={link.label}
          variant="resource"
          label={t(lang, link.label)}
          onPress={() =>
            'tool' in link ? navigation.navigate('UtilityTool', { tool: link.tool }) : navigation.navigate(link.route)
          }
        />
      ))}
    </ToolScaffold>
  );
}

/** What a muzzle speed amounts to, under the rules of the player's country. */
function QuickPower() {
  const lang = useLang();
  const units = useUnits();
  const { activeId } = useEquipment();
  const ownSettings = useHopupConfig();
  const { fps, bbMassG } = strongestOf(activeMarcadora()?.setup ?? ownSettings);
  // A rounded speed could keep a limit that the replica passes.
  const ownFps = fieldText(fps);
  const ownMass = fmt(bbMassG);
  const [fpsText, setFpsText] = useState(ownFps);
  const [massText, setMassText] = useState(ownMass);
  const previous = useRef({ activeId, ownFps, ownMass });
  // Another replica replaces what was typed, even with an equal reading. The first one to come is no other: the registry
  // has only just opened.
  useEffect(() => {
    const { activeId: before, ...own } = previous.current;
    previous.current = { activeId, ownFps, ownMass };
    if (before === null && own.ownFps === ownFps && own.ownMass === ownMass) return;
    setFpsText(ownFps);
    setMassText(ownMass);
  }, [activeId, ownFps, ownMass]);

  const categories = regulationCategories();
  const power = checkPower(num(massText), num(fpsText), categories);
  const category = power?.category;
  const { color } = tokens;
  const plain = power ? color.fg : color.dim;
  const accent = category ? rauInk(category.color) : power && categories ? color.dangerInk : plain;

  return (
    <View style={s.power}>
      <View style={s.fields}>
        <View style={s.field}>
          <NumField label={t(lang, 'tools.fps')} value={fpsText} onChange={setFpsText} />
        </View>
        <View style={s.field}>
          <NumField label={t(lang, 'tools.bb_g')} unit="g" value={massText} onChange={setMassText} />
        </View>
      </View>
      {categories && <CategoryCard categories={categories} power={power} accent={accent} />}
      <View style={s.figures}>
        <Figure
          label={t(lang, 'tools.energy')}
          value={power ? fmt(power.energyJ) : '—'}
          unit={t(lang, 'tools.joules')}
          color={accent}
        />
        <Figure
          wide
          label={t(lang, 'tools.eff_range')}
          value={power ? power.range.map((metres) => fmtDisp('dist', metres, units)).join('–') : '—'}
          unit={U.dist(units)}
          color={plain}
        />
        {categories && (
          <Figure
            label={t(lang, 'tools.med_label')}
            value={category ? medText(category, units) : '—'}
            unit={U.dist(units)}
            color={plain}
          />
        )}
      </View>
    </View>
  );
}

interface CategoryProps {
  /** In force. */
  categories: readonly RauCategory[];
  power: PowerCheck | null;
  accent: string;
}

function CategoryCard({ categories, power, accent }: CategoryProps) {
  const lang = useLang();
  const category = power?.category;
  const { code, color, role } = category
    ? categoryTexts(lang, category)
    : { code: '—', color: power && t(lang, 'tools.rau_over'), role: power && overLimitText(lang, categories) };
  return (
    <View accessibilityLiveRegion="polite" style={[s.category, { borderColor: accent }]}>
      {category ? (
        <RauSwatch color={category.color} size={22} />
      ) : (
        <View style={[s.noSwatch, { borderColor: accent }]} />
      )}
      <View>
        <Text style={[s.code, !power && { color: accent }]}>{code}</Text>
        {color && <Text style={s.colorName}>{color}</Text>}
      </View>
      <FitText numberOfLines={2} style={[s.role, !category && s.message, { color: accent }]}>
        {role ?? ''}
      </FitText>
    </View>
  );
}

interface FigureProps {
  label: string;
  value: string;
  unit: string;
  color: string;
  wide?: boolean;
}

const Figure = ({ label, value, unit, color, wide = false }: FigureProps) => (
  <View style={[s.figure, wide && s.wide]}>
    <FitText style={s.figureLabel}>{label}</FitText>
    <Text style={[s.figureValue, { color }]}>
      {value}
      <Text style={s.unit}> {unit}</Text>
    </Text>
  </View>
);

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    power: {
      marginBottom: 16,
      padding: 14,
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.md,
    },
    fields: { flexDirection: 'row', gap: 10 },
    field: { flex: 1 },
    category: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      minHeight: 62,
      marginBottom: 14,
      paddingHorizontal: 14,
      paddingVertical: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderRadius: radius.sm,
    },
    noSwatch: { width: 22, height: 22, borderWidth: 1 },
    code: { ...textStyle.headline, fontWeight: '700', color: color.fg },
    colorName: { ...textStyle.caption, letterSpacing: 1, color: color.dim },
    role: { flex: 1, ...textStyle.title, fontWeight: '700', textAlign: 'right' },
    message: { fontSize: 13, lineHeight: 18 },
    figures: { flexDirection: 'row', gap: 10 },
    figure: { flex: 2 },
    wide: { flex: 3 },
    figureLabel: { marginBottom: 4, ...textStyle.micro, letterSpacing: 1, color: color.dim },
    figureValue: { fontFamily: font.display, fontSize: 19 },
    unit: { ...textStyle.label, color: color.dim },

    tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
    tile: {
      flexGrow: 1,
      flexBasis: '45%',
      minHeight: 88,
      padding: 14,
      gap: 12,
      justifyContent: 'space-between',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderRadius: radius.md,
      overflow: 'hidden',
    },
    tileTitle: { ...textStyle.item, fontWeight: '600', color: color.fg },
    pressed: { opacity: 0.7 },
  };
});
