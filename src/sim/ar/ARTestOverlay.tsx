import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { closeStage, useStageOpen } from '#/core/navigation/stage';
import { onBackPress } from '#/platform/view/backHandler';
import { maybeShowSimNotice } from '#/sim/engine/notice';
import { BackButton } from '#/ui/controls/BackButton';
import { ComingSoonCard } from '#/ui/display/ComingSoonCard';
import { IconTrajectory } from '#/ui/icons';
import { themed, tokens } from '#/ui/theme';

/** Above every other layer while the stage is open. */
const FIRST = 100;

/** The full-screen stage over every route. The range itself is still to come. */
export function ARTestOverlay() {
  const open = useStageOpen();
  const { top } = useSafeAreaInsets();
  useEffect(() => {
    if (!open) return;
    void maybeShowSimNotice();
    return onBackPress(() => {
      closeStage();
      return true;
    }, FIRST);
  }, [open]);

  if (!open) return null;
  return (
    <View style={[StyleSheet.absoluteFill, styles.stage, { paddingTop: top + 14 }]}>
      <BackButton onPress={closeStage} />
      <ComingSoonCard icon={IconTrajectory} />
    </View>
  );
}

const styles = themed(() => ({ stage: { paddingHorizontal: 18, backgroundColor: tokens.color.bg } }));
