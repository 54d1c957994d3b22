import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStageOpen } from '#/core/navigation/stage';
import { takeZeroingIntent } from '#/core/navigation/zeroingIntent';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { appState } from '#/platform/system/appState';
import { keepAwake } from '#/platform/system/keepAwake';
import { exposeToDriver } from '#/platform/system/testDriver';
import { onBackPress } from '#/platform/view/backHandler';
import { setNavBarHidden } from '#/platform/view/navigationBar';
import type { ArAsset } from '#/sim/registry/arAssets';
import { Button } from '#/ui/controls/Button';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { lazyScreen, type WaitingProps } from '#/ui/page/lazyScreen';
import { useThemeVersion } from '#/ui/themeMode';
import { closeArTest } from './handles';
import { StageNotice } from './StageNotice';

/** Ahead of every screen, and behind the HUD's own rule. */
const BACK_PRIORITY = 100;

function Waiting({ failed, retry }: WaitingProps) {
  const lang = useLang();
  const open = useStageOpen();
  // A new opening is a new try.
  useEffect(() => {
    if (open) retry();
  }, [open, retry]);
  return failed ? (
    <StageNotice problem={t(lang, 'common.crash_title')}>
      <Button label={t(lang, 'common.retry')} variant="outline" onPress={retry} />
    </StageNotice>
  ) : (
    <StageNotice>
      <OpsLoader label={t(lang, 'common.loading')} />
    </StageNotice>
  );
}

// Engine, scene, HUD, model viewer and three.js all come in this one bundle. Nothing else in this file may import them.
const bundle = () => import('./Stage');
const Stage = lazyScreen<object>(async () => (await bundle()).Stage, Waiting);
const ArAssetPicker = lazyScreen<object>(async () => (await bundle()).ArAssetPicker);

export const openArTest = async () => (await bundle()).openArTest();
export const openArAsset = async (asset: ArAsset) => (await bundle()).openArAsset(asset);

function takeOverTheScreen() {
  setNavBarHidden(true);
  // Aimed by turning the phone and fired by sound or key, the range goes for minutes without a touch.
  const letSleep = keepAwake.hold();
  const stopHiding = appState.onChange((active) => active && setNavBarHidden(true));
  const stopBack = onBackPress(() => {
    closeArTest();
    return true;
  }, BACK_PRIORITY);
  return () => {
    letSleep();
    stopHiding();
    stopBack();
    // If the stage was left before it had loaded, the next visit is not the zeroing that this one was meant for.
    takeZeroingIntent();
  };
}

/** The full-screen stage over every route. Once it has been opened it stays mounted, hidden while it is closed. */
export function ARTestOverlay() {
  useThemeVersion();
  const open = useStageOpen();
  const [openedOnce, setOpenedOnce] = useState(false);
  if (open && !openedOnce) setOpenedOnce(true);
  useEffect(() => (open ? takeOverTheScreen() : setNavBarHidden(false)), [open]);
  // No screen leads to the model viewer or to its picker.
  const [pickerShown, showArPicker] = useState(false);
  useEffect(() => exposeToDriver({ openArTest, openArAsset, showArPicker }), []);

  return (
    <>
      {pickerShown && (
        <View style={StyleSheet.absoluteFill}>
          <ArAssetPicker />
        </View>
      )}
      {openedOnce && (
        <View testID="stage" style={[StyleSheet.absoluteFill, s.frame, !open && s.hidden]}>
          <Stage />
        </View>
      )}
    </>
  );
}

const s = StyleSheet.create({
  frame: { zIndex: 100, backgroundColor: '#000', overflow: 'hidden' },
  hidden: { display: 'none' },
});
