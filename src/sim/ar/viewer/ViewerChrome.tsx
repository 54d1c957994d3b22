import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStageOpen } from '#/core/navigation/stage';
import { hasSeen, markSeen } from '#/core/seen';
import { closeArTest } from '#/sim/ar/handles';
import { hud } from '#/sim/hud/hudStyle';
import { Press } from '#/ui/controls/Press';
import { IconExit, IconHelp } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { RoundBtn } from './controls/buttons';
import { HelpModal } from './controls/HelpModal';
import { Notes, ViewerControls } from './controls/ViewerControls';
import { enterStudio, exitStudio } from './placement';
import { useStudio } from './state';
import { useSubjectSound } from './useSubjectSound';

const HELP_MARKER = 'ar_help';

function CameraSwitch() {
  const on = !useStudio();
  return (
    <Press
      accessibilityRole="switch"
      aria-checked={on}
      style={[hud.panel, s.switch]}
      onPress={on ? enterStudio : exitStudio}
    >
      <Text style={s.switchLabel}>CÁMARA</Text>
      <View style={[s.track, on && s.trackOn]}>
        <View style={s.thumb} />
      </View>
    </Press>
  );
}

function Help({ open }: { open: boolean }) {
  const [visible, setVisible] = useState(false);
  const [dontShow, setDontShow] = useState(false);
  useEffect(() => {
    if (open) void hasSeen(HELP_MARKER).then((seen) => setVisible(!seen));
  }, [open]);

  function close(): void {
    if (dontShow) void markSeen(HELP_MARKER);
    setVisible(false);
  }

  return (
    <View style={[hud.group, s.help]}>
      <RoundBtn icon={IconHelp} label="AYUDA" size={30} onPress={() => setVisible(true)} />
      <HelpModal visible={visible && open} dontShow={dontShow} onToggleDontShow={setDontShow} onClose={close} />
    </View>
  );
}

/** While the scene waits for the camera, there are still the ways out and into the studio, and a recording is seen. */
export function ViewerChrome({ sceneShown }: { sceneShown: boolean }) {
  const open = useStageOpen();
  const insets = useSafeAreaInsets();
  useSubjectSound(open && sceneShown);
  return (
    <View style={[hud.layer, s.frame, insets]}>
      {sceneShown ? <ViewerControls /> : <Notes />}
      <View style={[hud.centred, s.topRow]}>
        <CameraSwitch />
      </View>
      <View style={[hud.group, s.exit]}>
        <RoundBtn icon={IconExit} label="SALIR" size={44} onPress={closeArTest} />
      </View>
      <Help open={open} />
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    frame: { overflow: 'hidden', userSelect: 'none' },
    topRow: { top: 8 },
    exit: { top: 8, left: 12 },
    help: { top: 10, right: 12 },
    switch: {
      height: 36,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingHorizontal: 12,
      borderRadius: radius.pill,
    },
    switchLabel: { ...textStyle.label, fontWeight: '700', letterSpacing: 1, color: color.fg },
    track: { width: 36, padding: 2, backgroundColor: color.border, borderRadius: radius.pill },
    trackOn: { alignItems: 'flex-end', backgroundColor: color.greenMuted },
    thumb: { width: 16, height: 16, backgroundColor: color.onFill, borderRadius: 8 },
  };
});
