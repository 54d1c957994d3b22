import { useState } from 'react';
import { Text, View } from 'react-native';
import { money } from '#/games/format';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import {
  defaultChoice,
  type PackageChoice,
  type RentalCategory,
  type RentalOption,
  type RentalPackage,
} from './rental';
import { UnitCard } from './UnitCard';

interface Props {
  packages: RentalPackage[];
  /** For packages that name none. */
  currency: string | null;
  value: PackageChoice;
  onChange: (choice: PackageChoice) => void;
  lang: string;
}

export function PackagePicker({ packages, currency, value, onChange, lang }: Props) {
  const [inspected, setInspected] = useState<RentalOption | null>(null);
  const chosen = packages.find(({ id }) => id === value.packageId);
  const priceOf = (offer: RentalPackage) => money(offer.price, offer.currency || currency);

  return (
    <View style={s.list}>
      {packages.map((offer) => (
        <View key={offer.id} style={[s.package, offer === chosen && s.chosen, offer.sold_out && s.soldOut]}>
          <Press
            accessibilityRole="radio"
            aria-checked={offer === chosen}
            disabled={offer.sold_out}
            style={s.head}
            onPress={() => onChange(defaultChoice(offer))}
          >
            <RadioMark size={18} filled={offer === chosen} />
            <Text numberOfLines={1} style={s.name}>
              {offer.name}
            </Text>
            <Stock of={offer} suffix={` ${t(lang, 'signup.pkg_available')}`} lang={lang} />
            <Text style={s.price}>{priceOf(offer)}</Text>
          </Press>
          {offer.includes ? (
            <Text style={s.includes}>{`${t(lang, 'signup.pkg_includes')}: ${offer.includes}`}</Text>
          ) : null}
          {offer === chosen &&
            offer.categories.map((category) => (
              <Category key={category.key} {...{ category, value, onChange, lang }} onInspect={setInspected} />
            ))}
        </View>
      ))}
      {chosen && (
        <View style={s.total}>
          <Text style={s.totalLabel}>{t(lang, 'signup.pkg_total')}</Text>
          <Text style={s.totalPrice}>{priceOf(chosen)}</Text>
        </View>
      )}
      {inspected && <UnitCard unit={inspected} lang={lang} onClose={() => setInspected(null)} />}
    </View>
  );
}

interface CategoryProps extends Pick<Props, 'value' | 'onChange' | 'lang'> {
  category: RentalCategory;
  onInspect: (unit: RentalOption) => void;
}

function Category({ category: { key, label, in_base, options }, value, onChange, onInspect, lang }: CategoryProps) {
  const pick = ({ item_id }: RentalOption) => {
    if (item_id !== null) onChange({ ...value, picks: { ...value.picks, [key]: item_id } });
  };
  return (
    <View style={s.category}>
      <Text style={s.categoryLabel}>
        {label.toUpperCase()}
        {in_base && <Text style={s.inBase}>{` · ${t(lang, 'signup.pkg_in_base')}`}</Text>}
      </Text>
      {options.map((unit) => {
        const picked = unit.item_id === value.picks[key];
        return (
          <View key={unit.id} style={[s.unit, picked && s.chosen, unit.sold_out && s.soldOut]}>
            <Press
              accessibilityRole="radio"
              aria-checked={picked}
              disabled={unit.sold_out}
              style={s.unitChoice}
              onPress={() => pick(unit)}
            >
              <RadioMark size={14} filled={picked} />
              <Text numberOfLines={1} style={s.unitName}>
                {unit.name}
                {unit.brand ? <Text style={s.brand}>{` · ${unit.brand}`}</Text> : null}
              </Text>
              <Stock of={unit} lang={lang} />
            </Press>
            <Press
              reach={8}
              accessibilityRole="button"
              accessibilityLabel={`${t(lang, 'signup.pkg_details')}: ${unit.name}`}
              onPress={() => onInspect(unit)}
            >
              <Text style={s.info}>ⓘ</Text>
            </Press>
          </View>
        );
      })}
    </View>
  );
}

function RadioMark({ size, filled }: { size: number; filled: boolean }) {
  return (
    <View style={[s.radio, { width: size, height: size }, filled && s.chosen]}>
      {filled && <View style={s.radioDot} />}
    </View>
  );
}

function Stock({ of, suffix = '', lang }: { of: RentalPackage | RentalOption; suffix?: string; lang: string }) {
  if (of.sold_out) return <Text style={[s.stock, s.none]}>{t(lang, 'signup.pkg_sold_out')}</Text>;
  return <Text style={s.stock}>{of.available + suffix}</Text>;
}

const s = themed(() => {
  const { color, radius } = tokens;
  const frame = { borderWidth: 1, borderColor: color.borderSoft, borderRadius: radius.sm };
  const row = { flexDirection: 'row', alignItems: 'center', gap: 10 } as const;
  return {
    list: { gap: 10 },
    package: { ...frame, backgroundColor: color.panel },
    chosen: { borderColor: color.green },
    soldOut: { opacity: 0.5 },
    head: { ...row, minHeight: 48, paddingHorizontal: 12 },
    name: { flex: 1, ...textStyle.item, fontWeight: '600', color: color.fg },
    stock: { ...textStyle.label, color: color.dim },
    none: { color: color.danger },
    price: { ...textStyle.value, fontWeight: '700', color: color.green },
    includes: { paddingHorizontal: 12, paddingBottom: 12, ...textStyle.hint, lineHeight: 17, color: color.dim },
    category: { gap: 6, paddingHorizontal: 12, paddingBottom: 12 },
    categoryLabel: { ...textStyle.caption, letterSpacing: 1, color: color.dim },
    inBase: { letterSpacing: 0, color: color.faint },
    unit: { ...row, ...frame, paddingRight: 8, backgroundColor: color.panel2 },
    unitChoice: { ...row, flex: 1, minHeight: 44, paddingLeft: 10 },
    unitName: { flex: 1, ...textStyle.note, color: color.fg },
    brand: { color: color.dim },
    info: { width: 28, textAlign: 'center', ...textStyle.title, color: color.green },
    radio: { padding: 2, borderWidth: 1.5, borderColor: color.dim, borderRadius: radius.pill },
    radioDot: { flex: 1, backgroundColor: color.green, borderRadius: radius.pill },
    total: { ...row, justifyContent: 'space-between', marginTop: 4, paddingHorizontal: 12 },
    totalLabel: { ...textStyle.paragraph, color: color.dim },
    totalPrice: { ...textStyle.title, fontWeight: '700', color: color.green },
  };
});
