import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { HudCard } from '#/sim/hud/HudCard';
import { LAYER } from '#/sim/hud/layers';
import { IconArrowsV } from '#/ui/icons';
import { tokens } from '#/ui/theme';

export function FlatWarning() {
  const lang = useLang();
  return (
    <HudCard
      layer={LAYER.flatWarning}
      icon={<IconArrowsV color={tokens.color.amber} size={30} />}
      title={t(lang, 'sim.flat_title')}
      text={t(lang, 'sim.flat_sub')}
      maxWidth={300}
    />
  );
}
