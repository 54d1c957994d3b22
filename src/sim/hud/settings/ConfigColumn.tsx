/*
 * Stacks a card with the current source and its FPS, hop and BB, the scope button, and the buttons
 * for reset and settings. The values are only displayed here: the source header changes where they
 * come from, and the settings button asks the parent to open the place where they are edited.
 */
import { View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { resetSim } from '#/sim/engine/session';
import { useCal } from '#/sim/engine/state';
import { Card, CardColumn } from '#/sim/hud/CardColumn';
import { HudButton } from '#/sim/hud/HudButton';
import { CfgRow } from '#/sim/hud/readouts/CfgRow';
import { bbText } from '#/sim/hud/readouts/texts';
import { MiraButton } from '#/sim/hud/scope/MiraButton';
import { IconRotateCw, IconSliders } from '#/ui/icons';
import { themed, tokens } from '#/ui/theme';
import { CfgSourceHeader } from './CfgSourceHeader';

export function ConfigColumn({ onSettings }: { onSettings: () => void }) {
  const lang = useLang();
  const { fps, hop, bb } = useCal();
  // MiraButton decides for itself whether a scope is available and otherwise renders nothing, so
  // it needs no condition here. Hop is stored in percent and is shown without conversion.
  return (
    <CardColumn>
      <Card>
        <CfgSourceHeader />
        <CfgRow label="FPS" value={String(fps)} />
        <CfgRow label="HOP" value={`${hop}%`} />
        <CfgRow label="BB" value={bbText(bb)} last />
      </Card>
      <MiraButton />
      <View style={s.buttons}>
        <HudButton label={t(lang, 'sim.reset')} size={52} onPress={resetSim}>
          <IconRotateCw color={tokens.color.amber} />
        </HudButton>
        <HudButton label={t(lang, 'tabs.settings')} size={52} onPress={onSettings}>
          <IconSliders color={tokens.color.green} />
        </HudButton>
      </View>
    </CardColumn>
  );
}

const s = themed(() => ({ buttons: { flexDirection: 'row', gap: 10 } }));
