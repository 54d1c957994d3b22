import type { StackScreenProps } from '@react-navigation/stack';
import { Text, View } from 'react-native';
import { conf } from '#/core/conf';
import type { StackParams } from '#/core/navigation/routes';
import { addBbTest, type BbTest, deleteBbTest, listBbTests } from '#/equipment/registry/logs';
import { useLang } from '#/i18n/current';
import { fmtDate } from '#/i18n/dates';
import { fmt, num } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Segmented } from '#/ui/controls/choices';
import { AuthField } from '#/ui/fields/AuthField';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { Pair, useTexts } from '#/ui/fields/form';
import { NumField } from '#/ui/fields/NumField';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { entryStyle, LogList, NewEntry, useOfReplica } from './LogList';

const FEEDING = ['ok', 'jams'] as const;
const VERDICTS = ['best', 'good', 'avoid'] as const;

function verdictColor(verdict: string): string {
  const { green, amber, dangerInk } = tokens.color;
  if (verdict === 'best') return green;
  return verdict === 'avoid' ? dangerInk : amber;
}

function results(lang: string, { fps, groupingCm, groupingDistM, feeding, testedAt }: BbTest): string {
  const distance = groupingDistM === null ? '' : ` @ ${fmt(groupingDistM, 0)} m`;
  return [
    fps !== null && `${fmt(fps, 0)} fps`,
    groupingCm !== null && `${fmt(groupingCm, 1)} cm${distance}`,
    t(lang, `equipment.feed_${feeding}`),
    fmtDate(testedAt),
  ]
    .filter(Boolean)
    .join(' · ');
}

export function BbTests({ route }: StackScreenProps<StackParams, 'BbTests'>) {
  const lang = useLang();
  const { id } = route.params;
  const log = useOfReplica<BbTest[]>(listBbTests, id, []);
  const best = log.data.find(({ verdict }) => verdict === 'best');
  return (
    <LogList
      title={t(lang, 'equipment.hist_bbs')}
      emptyText={t(lang, 'equipment.empty_bbs')}
      log={log}
      remove={deleteBbTest}
      describe={(test) => ({
        title: (
          <Text>
            {test.brand} · {fmt(test.massG)} <Text style={entryStyle.unit}>g</Text>
          </Text>
        ),
        about: results(lang, test),
        notes: test.notes,
        right: (
          <Text style={[s.verdict, { color: verdictColor(test.verdict) }]}>
            {t(lang, `equipment.verdict_${test.verdict}`)}
          </Text>
        ),
      })}
    >
      {best && (
        <View style={s.best}>
          <Text style={s.bestLabel}>{t(lang, 'equipment.best_bb')}</Text>
          <Text numberOfLines={2} style={s.bestBb}>
            {best.brand} · {fmt(best.massG)} g
          </Text>
        </View>
      )}
      <NewTest id={id} onSaved={log.reload} />
    </LogList>
  );
}

const UNTESTED = { brand: '', fps: '', groupingCm: '', distanceM: '', feeding: 'ok', verdict: 'good', notes: '' };

function NewTest({ id, onSaved }: { id: string; onSaved: () => void }) {
  const lang = useLang();
  const { texts, setTexts, field } = useTexts({ ...UNTESTED, massG: fmt(conf.tools.defaults.bbMassG) });
  const brand = texts.brand.trim();
  const massG = num(texts.massG);
  const fps = num(texts.fps);
  const valid = brand !== '' && massG > 0 && (Number.isNaN(fps) || fps > 0);
  const save = async () => {
    await addBbTest(id, {
      brand,
      massG,
      fps,
      groupingCm: num(texts.groupingCm),
      groupingDistM: num(texts.distanceM),
      feeding: texts.feeding as BbTest['feeding'],
      verdict: texts.verdict as BbTest['verdict'],
      notes: texts.notes.trim() || null,
    });
    setTexts(UNTESTED);
    onSaved();
  };
  return (
    <NewEntry label={t(lang, 'equipment.add_bb')} valid={valid} save={save}>
      <AuthField label={t(lang, 'equipment.bb_brand')} autoCapitalize="words" {...field('brand')} />
      <Pair>
        <NumField positive label={t(lang, 'equipment.bb_mass')} unit="g" {...field('massG')} />
        <NumField positive label={t(lang, 'equipment.fps')} unit="fps" {...field('fps')} />
      </Pair>
      <Pair>
        <NumField label={t(lang, 'equipment.bb_grouping')} unit="cm" {...field('groupingCm')} />
        <NumField label={t(lang, 'equipment.bb_dist')} unit="m" {...field('distanceM')} />
      </Pair>
      <Text style={fieldStyle.label}>{t(lang, 'equipment.feeding')}</Text>
      <Segmented
        options={FEEDING.map((value) => ({ value, label: t(lang, `equipment.feed_${value}`) }))}
        {...field('feeding')}
      />
      <Text style={fieldStyle.label}>{t(lang, 'equipment.verdict')}</Text>
      <Segmented
        options={VERDICTS.map((value) => ({ value, label: t(lang, `equipment.verdict_${value}`) }))}
        {...field('verdict')}
      />
      <AuthField label={t(lang, 'equipment.notes')} autoCapitalize="sentences" {...field('notes')} />
    </NewEntry>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    verdict: { fontFamily: font.display, fontSize: 13, fontWeight: '700', letterSpacing: 0.5 },
    best: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 12,
      marginBottom: 14,
      padding: 14,
      backgroundColor: alpha(color.green, 0.06),
      borderWidth: 1,
      borderColor: alpha(color.green, 0.45),
      borderRadius: radius.sm,
    },
    bestLabel: { flexShrink: 0, ...textStyle.caption, letterSpacing: 2, color: color.dim },
    bestBb: { flexShrink: 1, textAlign: 'right', ...textStyle.heading, color: color.green },
  };
});
