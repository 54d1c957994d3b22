import type { StackScreenProps } from '@react-navigation/stack';
import { useState } from 'react';
import { Text } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import type { StackParams } from '#/core/navigation/routes';
import { useOfReplica } from '#/equipment/logs/LogList';
import { historyCounts } from '#/equipment/registry/logs';
import { followsReading } from '#/equipment/registry/reading';
import type { Marcadora } from '#/equipment/registry/repository';
import { refresh, typeSetup, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Readout } from '#/ui/display/Readout';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { Pair, useTexts } from '#/ui/fields/form';
import { NumField } from '#/ui/fields/NumField';
import { useWriting } from '#/ui/hooks/useWriting';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { canSave, derivedFps, readSetup, setupTexts, shotEnergyJ, withTyped } from './shotSetup';

export function MarcadoraSetup({ route, navigation }: StackScreenProps<StackParams, 'MarcadoraSetup'>) {
  const lang = useLang();
  const { list } = useEquipment();
  const replica = list.find(({ id }) => id === route.params.id);
  return (
    <ToolScaffold title={t(lang, 'equipment.setup_title')}>
      {replica && (
        <Setup key={replica.id} replica={replica} onSaved={() => navigation.isFocused() && navigation.goBack()} />
      )}
    </ToolScaffold>
  );
}

async function countChronoSessions(id: string): Promise<number> {
  try {
    return (await historyCounts(id)).chrono;
  } catch (error) {
    logError('equipment.setup.chronoCount', error);
    throw error;
  }
}

function Setup({ replica: { id, setup }, onSaved }: { replica: Marcadora; onSaved: () => void }) {
  const lang = useLang();
  const { texts, setTexts, field } = useTexts(() => setupTexts(setup));
  const [fpsFrom, setFpsFrom] = useState(setup.fpsFrom);
  const [saving, write] = useWriting('equipment.setup.save');
  const { data: chronoSessions } = useOfReplica<number | null>(countChronoSessions, id, null);

  const entered = readSetup(texts);
  const { bbMassG, chronoFps, chronoMassG } = entered;
  const derived = derivedFps(entered);
  const [follows, setFollows] = useState(() => followsReading(entered));
  const isDerived = follows && Number.isFinite(derived);
  const fps = isDerived ? derived : entered.fps;
  const typed = { ...entered, fps };
  const [shown] = useState(typed);
  const source = isDerived && fpsFrom ? { ...fpsFrom, fps: chronoFps, massG: chronoMassG } : fpsFrom;

  const typeFps = (text: string) => {
    setTexts({ fps: text });
    setFpsFrom(undefined);
    setFollows(false);
  };
  const derive = () => {
    if (!Number.isFinite(derived)) return;
    setTexts({ fps: String(derived) });
    setFpsFrom({ fps: chronoFps, massG: chronoMassG, at: new Date().toISOString() });
    setFollows(true);
  };
  const save = async () => {
    await typeSetup(id, (stored) => withTyped(stored, typed, shown, source));
    await refresh();
    onSaved();
  };

  return (
    <>
      <Text style={s.note}>{t(lang, 'equipment.setup_lead')}</Text>

      <SectionHeader label={t(lang, 'equipment.setup_shot')} style={s.first} />
      <NumField
        positive
        label={t(lang, 'equipment.fps')}
        unit="fps"
        placeholder="400"
        value={isDerived ? String(fps) : texts.fps}
        onChange={typeFps}
      />
      {source && (
        <Text style={s.derived}>
          {fill(t(lang, 'equipment.setup_fps_from'), { fps: fmt(source.fps, 0), mass: fmt(source.massG) })}
        </Text>
      )}
      <Pair>
        <NumField positive label={t(lang, 'equipment.bb_mass')} unit="g" placeholder="0.25" {...field('bbMassG')} />
        <NumField label={t(lang, 'equipment.hop')} unit="%" placeholder="30" {...field('hopPct')} />
      </Pair>
      <Readout label={t(lang, 'equipment.energy')} value={fmt(shotEnergyJ(typed))} unit="J" />

      <SectionHeader label={t(lang, 'equipment.setup_chrono')} />
      <Text style={s.note}>{t(lang, 'equipment.setup_chrono_note')}</Text>
      <Pair>
        <NumField
          positive
          label={t(lang, 'equipment.chrono_fps')}
          unit="fps"
          placeholder="330"
          {...field('chronoFps')}
        />
        <NumField
          positive
          label={t(lang, 'equipment.chrono_mass')}
          unit="g"
          placeholder="0.20"
          {...field('chronoMassG')}
        />
      </Pair>
      {chronoSessions === 0 && <Text style={s.warning}>{t(lang, 'equipment.setup_chrono_unmeasured')}</Text>}
      {Number.isFinite(derived) && (
        <Text style={s.preview}>
          {`${fmt(chronoFps, 0)} fps @ ${fmt(chronoMassG)} g  →  ${derived} fps @ ${fmt(bbMassG)} g`}
        </Text>
      )}
      {Math.abs(derived - fps) >= 1 && (
        <Text style={s.warning}>{fill(t(lang, 'equipment.setup_derive_replaces'), { fps })}</Text>
      )}
      <Button
        variant="outline"
        size="sm"
        label={t(lang, 'equipment.setup_derive')}
        disabled={[chronoFps, chronoMassG, bbMassG].some(Number.isNaN)}
        onPress={derive}
      />

      <SectionHeader label={t(lang, 'equipment.setup_advanced')} />
      <Pair>
        <NumField label={t(lang, 'equipment.bb_diameter')} unit="mm" placeholder="6" {...field('diameterMm')} />
        <NumField label={t(lang, 'equipment.impact_floor')} unit="J" placeholder="0.25" {...field('eMinJ')} />
      </Pair>
      <Button
        label={t(lang, 'equipment.setup_save')}
        disabled={saving || !canSave(typed)}
        onPress={() => write(save)}
      />
    </>
  );
}

const s = themed(() => {
  const { color } = tokens;
  const text = { marginBottom: 14, ...textStyle.note, lineHeight: 19 };
  return {
    first: { marginTop: 4 },
    note: { ...text, color: color.dim },
    warning: { ...text, color: color.amber },
    derived: { marginTop: -6, marginBottom: 14, ...textStyle.label, color: color.green },
    preview: { marginBottom: 12, ...textStyle.detail, color: color.green },
  };
});
