/*
 * Shows the floating panel in which targets are added, listed and removed. The open tab and the
 * draft are its own state, while the targets come from the engine's store. Adding, removing and
 * clearing therefore need no callback: they change the store, and the list follows. Applying a
 * pattern closes the panel, whereas adding a single target leaves it open.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import type { SimTarget } from '#/sim/engine/records';
import { useTargets } from '#/sim/engine/targets/targetState';
import { clearTargets, removeTarget } from '#/sim/engine/targets/targets';
import { TARGET_MAX } from '#/sim/engine/tuning';
import { useClosedByBack } from '#/sim/hud/backRule';
import { HudButton } from '#/sim/hud/HudButton';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { FIRST_DRAFT, targetLine } from './draft';
import { PatternList } from './PatternList';
import { SingleTarget } from './SingleTarget';

/**
 * Each name is also the end of a text key, sim.tgt_tab_ plus the name. Whatever is not 'single'
 * shows the patterns, so a third tab needs a branch of its own as well as a text.
 */
const TABS = ['single', 'pattern'] as const;
/** Kept free for the wind dials, the weather and the trigger. */
const BOTTOM_ROOM = 144;

/**
 * The label is for screen readers, which would otherwise have only the bare sign to read out.
 */
function Cross({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Press accessibilityRole="button" accessibilityLabel={label} style={s.cross} onPress={onPress}>
      <Text style={s.crossText}>✕</Text>
    </Press>
  );
}

function TargetList({ targets }: { targets: readonly SimTarget[] }) {
  const lang = useLang();
  // An empty field gets the note alone, without the button that clears it.
  if (targets.length === 0) return <Text style={s.none}>{t(lang, 'sim.target_none')}</Text>;
  return (
    <>
      <View>
        {targets.map((target) => {
          // Used twice: as the visible text and in the cross's label, so that a screen reader can
          // tell which target a cross removes. Two targets may read the same, which is why the key
          // and the removal go by id.
          const line = targetLine(lang, target);
          return (
            <View key={target.id} style={[s.row, s.target]}>
              <Text style={s.targetText}>{line}</Text>
              <Cross label={`✕ ${line}`} onPress={() => removeTarget(target.id)} />
            </View>
          );
        })}
      </View>
      <HudButton size={36} onPress={clearTargets}>
        <Text style={s.clear}>{t(lang, 'sim.target_clear')}</Text>
      </HudButton>
    </>
  );
}

export function TargetsPanel({ onClose }: { onClose: () => void }) {
  const lang = useLang();
  const insets = useSafeAreaInsets();
  const { height } = useSafeAreaFrame();
  const targets = useTargets();
  const [tab, setTab] = useState<(typeof TABS)[number]>('single');
  // Kept here and not in SingleTarget, which unmounts when the pattern tab opens. The draft so
  // survives a change of tab.
  const [draft, setDraft] = useState(FIRST_DRAFT);
  // Always on while the panel is mounted. The layer is the same one that the panel's zIndex uses.
  useClosedByBack(true, LAYER.panels, onClose);
  // The height left over is counted from here. In a frame 800 high with insets of 40 and 20, top
  // is 136 and the panel may grow to 800 - 136 - 20 - 144 = 500. Beyond that the body scrolls,
  // while the head with its cross stays in place.
  const top = insets.top + 96;
  return (
    <View style={[hud.panel, s.panel, { top, maxHeight: height - top - insets.bottom - BOTTOM_ROOM }]}>
      <View style={[s.row, s.head]}>
        <Text accessibilityRole="header" style={s.title}>
          {t(lang, 'sim.targets_hdr')}
        </Text>
        <Cross label={t(lang, 'common.close')} onPress={onClose} />
      </View>
      <ScrollView contentContainerStyle={s.body}>
        <View accessibilityRole="tablist" style={s.row}>
          {TABS.map((name) => (
            <Press
              key={name}
              accessibilityRole="tab"
              aria-selected={name === tab}
              style={[s.tab, name === tab && s.tabOn]}
              onPress={() => setTab(name)}
            >
              <Text style={[s.tabText, name === tab && s.tabTextOn]}>{t(lang, `sim.tgt_tab_${name}`)}</Text>
            </Press>
          ))}
        </View>
        {tab === 'single' ? (
          <SingleTarget draft={draft} setDraft={setDraft} full={targets.length >= TARGET_MAX} />
        ) : (
          <PatternList onApplied={onClose} />
        )}
        <TargetList targets={targets} />
      </ScrollView>
    </View>
  );
}

/**
 * A target's right margin of -10 cancels the body's padding, which brings its cross under the one
 * in the head. Both crosses are 44 by 44, larger than the sign, to be easy to touch.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    panel: { position: 'absolute', zIndex: LAYER.panels, left: 10, width: 210 },
    row: { flexDirection: 'row', alignItems: 'center' },
    head: { paddingLeft: 10 },
    title: { flex: 1, ...textStyle.label, fontWeight: '700', letterSpacing: 1.5, color: color.green },
    cross: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
    crossText: { ...textStyle.value, color: color.dim },
    body: { gap: 8, paddingHorizontal: 10, paddingTop: 4, paddingBottom: 10 },
    tab: {
      flexGrow: 1,
      paddingHorizontal: 6,
      minHeight: 36,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.sm,
    },
    tabOn: { backgroundColor: alpha(color.green, 0.22) },
    tabText: { ...textStyle.label, letterSpacing: 1, color: color.dim },
    tabTextOn: { fontWeight: '700', color: color.green },
    target: { marginRight: -10, borderTopWidth: 1, borderTopColor: color.borderSoft },
    targetText: { flex: 1, ...textStyle.label, color: color.fg },
    clear: { ...textStyle.detail, color: color.amber },
    none: { ...textStyle.label, color: color.dim },
  };
});
