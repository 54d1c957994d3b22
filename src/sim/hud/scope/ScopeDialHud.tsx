/*
 * Puts an elevation turret and a windage turret below the scope, with a button that leaves the
 * scoped view. The clicks live in the dial store: a press steps it by one, the hook delivers the
 * new dial, and `clickTexts` turns it into the two readings.
 */
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { setScoped } from '#/sim/engine/sight/scope';
import { stepScopeDialElev, stepScopeDialWindage, useScopeDial } from '#/sim/engine/sight/scopeDial';
import { HudButton } from '#/sim/hud/HudButton';
import { IconReturn } from '#/ui/icons';
import { tokens } from '#/ui/theme';
import { ScopeControls } from './ScopeControls';
import { clickTexts } from './texts';
import { ZStepper } from './ZStepper';

export function ScopeDialHud() {
  const lang = useLang();
  const dial = useScopeDial();
  const exit = (
    <HudButton label={t(lang, 'sim.scope_exit')} size={44} reach={12} onPress={() => setScoped(false)}>
      <IconReturn color={tokens.color.amber} size={20} />
    </HudButton>
  );
  // No `right` is passed, but ScopeControls still lays out that side as an empty flexible box, so
  // the trigger stays centred.
  return (
    <ScopeControls left={exit}>
      <ZStepper
        label={t(lang, 'sim.zero_elev')}
        {...clickTexts(dial.elev, dial)}
        onDown={() => stepScopeDialElev(-1)}
        onUp={() => stepScopeDialElev(1)}
      />
      <ZStepper
        label={t(lang, 'sim.zero_wind')}
        {...clickTexts(dial.windage, dial)}
        onDown={() => stepScopeDialWindage(-1)}
        onUp={() => stepScopeDialWindage(1)}
      />
    </ScopeControls>
  );
}
