import { memo, useState } from 'react';
import { Animated, ScrollView, Text, View } from 'react-native';
import { useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import type { ShotRecord } from '#/sim/engine/records';
import { clearShotLog, useRound, useShotLog } from '#/sim/engine/shot/shotState';
import { useActiveWeapon } from '#/sim/engine/state';
import { SHOT_LOG_MAX } from '#/sim/engine/tuning';
import { WEAPONS } from '#/sim/engine/weaponProfiles';
import { useClosedByBack } from '#/sim/hud/backRule';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { useHudTop } from '#/sim/hud/useHudTop';
import { usePhase } from '#/sim/hud/usePhase';
import { useSlide } from '#/sim/hud/useSlide';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { HitChip } from './HitChip';
import { logLine } from './texts';

const LIST_WIDTH = 300;
const HANDLE_WIDTH = 30;
const LEAST_HEIGHT = 150;
const SLIDE_MS = 240;

type Shots = { shots: readonly ShotRecord[] };

const ShotRow = memo(({ shot, lang }: { shot: ShotRecord; lang: string }) => (
  <Text style={s.row}>
    {logLine(shot)}
    {shot.hit && <HitChip hit={shot.hit} lang={lang} gap=" " />}
  </Text>
));

function ShotList({ shots }: Shots) {
  const lang = useLang();
  const fired = useRound();
  const magSize = WEAPONS[useActiveWeapon()].magSize;
  return (
    <View style={s.list}>
      <View style={s.head}>
        <Text style={s.title}>{`${t(lang, 'sim.shots_caps')} (${shots.length})`}</Text>
        <Press accessibilityRole="button" reach={10} onPress={clearShotLog}>
          <Text style={s.clear}>{t(lang, 'sim.shots_clear')}</Text>
        </Press>
      </View>
      <Text style={s.magazine}>{`${t(lang, 'sim.mag')} ${magSize - fired}/${magSize}`}</Text>
      <ScrollView showsVerticalScrollIndicator={false}>
        {shots.slice(0, SHOT_LOG_MAX).map((shot) => (
          <ShotRow key={shot.n} shot={shot} lang={lang} />
        ))}
      </ScrollView>
    </View>
  );
}

interface Props {
  /** The target editor is open. The two would lie on each other, so each closes the other as it opens. */
  editing: boolean;
  onCloseEditor: () => void;
}

function Panel({ shots, editing, onCloseEditor }: Shots & Props) {
  const lang = useLang();
  const insets = useSafeAreaInsets();
  const frame = useSafeAreaFrame();
  const [expanded, setExpanded] = useState(false);
  if (expanded && editing) setExpanded(false);
  const underResult = usePhase() === 'result';
  useClosedByBack(expanded && !underResult, LAYER.panels, () => setExpanded(false));
  const { away, inSight } = useSlide(expanded, SLIDE_MS);
  const [translateX] = useState(() => Animated.multiply(away, LIST_WIDTH));
  const top = useHudTop() + 92;
  const height = Math.max(LEAST_HEIGHT, frame.height - top - (insets.bottom + 184));
  return (
    <View style={[hud.group, s.window, { top, height }]}>
      <Animated.View style={[s.panel, { transform: [{ translateX }] }]} pointerEvents="box-none">
        <Press
          accessibilityRole="button"
          accessibilityLabel={t(lang, 'sim.shots')}
          aria-expanded={expanded}
          reach={10}
          style={s.handle}
          onPress={() => {
            onCloseEditor();
            setExpanded(!expanded);
          }}
        >
          <Text style={s.chevron}>{expanded ? '›' : '‹'}</Text>
          <Text style={s.count}>{shots.length}</Text>
        </Press>
        {inSight && <ShotList shots={shots} />}
      </Animated.View>
    </View>
  );
}

/** An emptied log takes its panel along, so that the next shot finds it collapsed. */
export const ShotLog = memo((props: Props) => {
  const shots = useShotLog();
  return shots.length > 0 ? <Panel shots={shots} {...props} /> : null;
});

const s = themed(() => {
  const { color, radius } = tokens;
  const sheet = { backgroundColor: color.panel, borderWidth: 1, borderRightWidth: 0, borderColor: color.border };
  return {
    window: { zIndex: LAYER.panels, right: 0, width: LIST_WIDTH + HANDLE_WIDTH },
    panel: { height: '100%', alignSelf: 'flex-start', flexDirection: 'row', opacity: 0.72 },
    handle: {
      ...sheet,
      zIndex: 1,
      alignSelf: 'flex-start',
      alignItems: 'center',
      width: HANDLE_WIDTH + 1,
      marginRight: -1,
      paddingTop: 4,
      paddingBottom: 10,
      borderTopLeftRadius: radius.sm,
      borderBottomLeftRadius: radius.sm,
    },
    chevron: { ...textStyle.headline, color: color.green },
    count: { ...textStyle.label, fontWeight: '700', color: color.fg },
    list: { ...sheet, width: LIST_WIDTH, gap: 4, padding: 10, borderBottomLeftRadius: radius.sm },
    head: { zIndex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    title: { ...textStyle.label, fontWeight: '700', letterSpacing: 1, color: color.green },
    clear: { ...textStyle.detail, color: color.amber },
    magazine: { ...textStyle.label, color: color.ink },
    row: { paddingVertical: 2, ...textStyle.label, color: color.fg },
  };
});
