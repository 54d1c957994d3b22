import { useCallback, useMemo, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useHopupConfig } from '#/ballistics/hopupStore';
import { energyJ, fpsForMass, mpsFromFps } from '#/ballistics/physics';
import { fmtDisp, U } from '#/ballistics/units';
import { conf } from '#/core/conf';
import { useLang, useUnits } from '#/i18n/current';
import { fmt, unsignedNum } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { Readout } from '#/ui/display/Readout';
import { NumField } from '#/ui/fields/NumField';
import { useToolHelp } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { BbMassField } from './BbMassField';
import { reach } from './reach';
import { ChronoControls, ChronoTable } from './speedControls';

const { bbMassG, fpsRef } = conf.tools.defaults;

/** How far a BB carries, and which BB suits the replica. */
export function RangeTool() {
  const lang = useLang();
  const units = useUnits();
  const { chronoLock, chronoFps, chronoMassG } = useHopupConfig();
  const [massText, setMassText] = useState(fmt(bbMassG));
  const [fpsText, setFpsText] = useState(String(fpsRef));
  const [dialog, setDialog] = useState<'help' | 'chrono' | null>(null);
  useToolHelp(useCallback(() => setDialog('help'), []));
  const closeDialog = () => setDialog(null);

  const massG = unsignedNum(massText);
  const fps = chronoLock ? fpsForMass(chronoFps, chronoMassG, massG) : unsignedNum(fpsText);
  const shot = useMemo(() => reach(massG, fps), [massG, fps]);
  const distance = (metres = Number.NaN) => fmtDisp('dist', metres, units);

  return (
    <>
      <ChronoControls />
      <BbMassField value={massText} onChange={setMassText} />
      <NumField
        label={t(lang, 'tools.velocity_fps')}
        unit="fps"
        value={chronoLock ? fmt(fps, 0) : fpsText}
        editable={!chronoLock}
        onChange={setFpsText}
      />
      <Pressable accessibilityRole="button" style={s.banner} onPress={() => setDialog('chrono')}>
        <Text style={s.text}>{t(lang, 'tools.chrono_banner')}</Text>
        <Text style={s.link}>{t(lang, 'tools.chrono_help')} ›</Text>
      </Pressable>

      <Readout
        label={t(lang, 'tools.out_energy')}
        value={fmt(energyJ(massG, mpsFromFps(fps)))}
        unit={t(lang, 'tools.joules')}
        tone="dim"
      />
      <Readout label={t(lang, 'tools.range_effective')} value={distance(shot?.effectiveM)} unit={U.dist(units)} />
      <Readout label={t(lang, 'tools.range_fall')} value={distance(shot?.fallM)} unit={U.dist(units)} tone="dim" />
      <Readout
        label={t(lang, 'tools.range_recommended')}
        value={shot ? shot.recommendedG.map((mass) => fmt(mass)).join('–') : '—'}
        unit={t(lang, 'tools.grams')}
        tone="amber"
      />

      <ToolModal visible={dialog === 'help'} title={t(lang, 'tools.range_title')} onClose={closeDialog}>
        <Text style={s.text}>{t(lang, 'tools.range_note')}</Text>
      </ToolModal>
      <ToolModal visible={dialog === 'chrono'} title={t(lang, 'tools.chrono_help_title')} onClose={closeDialog}>
        <View style={s.explanation}>
          <Text style={s.text}>{t(lang, 'tools.chrono_help_p1')}</Text>
          <ChronoTable refFps={chronoLock ? chronoFps : fps} refMass={chronoLock ? chronoMassG : massG} />
          <Text style={s.text}>{t(lang, 'tools.chrono_help_note')}</Text>
        </View>
      </ToolModal>
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    banner: {
      marginBottom: 14,
      padding: 12,
      gap: 8,
      backgroundColor: alpha(color.amber, 0.08),
      borderWidth: 1,
      borderColor: alpha(color.amber, 0.5),
      borderRadius: radius.sm,
    },
    explanation: { gap: 12 },
    text: { ...textStyle.note, lineHeight: 19, color: color.fg },
    link: { ...textStyle.detail, color: color.amber },
  };
});
