import { View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { openChallengeLauncher } from '#/sim/challenges/launcherStore';
import { useSimView } from '#/sim/engine/field/views';
import { setSimView } from '#/sim/engine/session';
import { useCalibrating } from '#/sim/engine/state';
import { IconDrone, IconExit, IconTarget, IconWalk } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { HudButton } from './HudButton';
import { hud } from './hudStyle';
import { LAYER } from './layers';
import { useHudTop } from './useHudTop';
import { usePhase } from './usePhase';

/** Letters. A longer title reaches the level's reading, so its button is flat and stays above that. */
const LONG_TITLE = 10;

interface Props {
  editing: boolean;
  onToggleEditor: () => void;
  onExit: () => void;
}

export function TopButtons({ editing, onToggleEditor, onExit }: Props) {
  const lang = useLang();
  const top = useHudTop();
  const view = useSimView();
  const phase = usePhase();
  const calibrating = useCalibrating();
  const { ink, green, amber } = tokens.color;
  const challenges = t(lang, 'sim.chal_title');
  const firstPerson = view === 'fp';
  const practising = firstPerson && phase === 'idle';
  const mayRoam = !firstPerson || phase !== 'active';
  if (firstPerson && calibrating) return null;
  return (
    <View style={[hud.group, s.bar, { top: top + 8 }]}>
      {firstPerson && (
        <HudButton label={t(lang, 'sim.chal_exit')} size={38} style={s.round} onPress={onExit}>
          <IconExit color={ink} size={18} />
        </HudButton>
      )}
      {practising && (
        <HudButton
          size={challenges.length > LONG_TITLE ? 24 : 38}
          style={[s.round, s.challenges]}
          onPress={openChallengeLauncher}
        >
          <FitText style={s.challengesText}>{`★ ${challenges}`}</FitText>
        </HudButton>
      )}
      <View style={s.gap} />
      {practising && (
        <HudButton label={t(lang, 'sim.targets_hdr')} size={40} onPress={onToggleEditor}>
          <IconTarget color={editing ? amber : green} size={20} />
        </HudButton>
      )}
      {mayRoam && view !== 'dron' && (
        <HudButton label={t(lang, 'sim.mode_drone')} size={40} onPress={() => setSimView('dron')}>
          <IconDrone color={green} size={20} />
        </HudButton>
      )}
      {mayRoam && view !== 'walk' && (
        <HudButton label={t(lang, 'sim.mode_walk')} size={40} onPress={() => setSimView('walk')}>
          <IconWalk color={green} size={20} />
        </HudButton>
      )}
      {!firstPerson && (
        <HudButton label={t(lang, 'tools.chrono_help_back')} size={40} onPress={() => setSimView('fp')}>
          <IconExit color={amber} size={20} />
        </HudButton>
      )}
    </View>
  );
}

const s = themed(() => ({
  bar: { zIndex: LAYER.buttons, left: 12, right: 10, flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  gap: { flexGrow: 1, marginLeft: -8 },
  round: { borderRadius: tokens.radius.pill },
  challenges: { flexShrink: 1, paddingHorizontal: 10, borderColor: tokens.color.amber },
  challengesText: { flexShrink: 1, ...textStyle.caption, fontWeight: '700', color: tokens.color.amber },
}));
