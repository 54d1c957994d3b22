/*
 * Shows a button that turns the scoped view on, and renders nothing while the hook reports that no
 * scope is available.
 */
import { setScoped, useSimScopeAvailable } from '#/sim/engine/sight/scope';
import { HudButton } from '#/sim/hud/HudButton';
import { IconScope } from '#/ui/icons';
import { tokens } from '#/ui/theme';

export function MiraButton() {
  if (!useSimScopeAvailable()) return null;
  return (
    <HudButton label="MIRA" size={52} reach={8} onPress={() => setScoped(true)}>
      <IconScope color={tokens.color.green} size={22} />
    </HudButton>
  );
}
