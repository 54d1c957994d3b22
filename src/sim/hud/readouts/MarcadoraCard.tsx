import { useMemo } from 'react';
import { Text, View } from 'react-native';
import type { RauCategory } from '#/ballistics/rau';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import type { ChallengeDef } from '#/sim/challenges/levels/records';
import { challengeMarcadora } from '#/sim/challenges/levels/rules';
import { Card, CardColumn } from '#/sim/hud/CardColumn';
import { MiraButton } from '#/sim/hud/scope/MiraButton';
import { categoryTexts } from '#/tools/rules/powerCheck';
import { RauSwatch, rauInk } from '#/ui/display/RauSwatch';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { CfgRow } from './CfgRow';
import { bbText } from './texts';

function CategoryRows({ category }: { category: RauCategory }) {
  const lang = useLang();
  const { code, role, color } = categoryTexts(lang, category);
  return (
    <>
      <View style={s.category}>
        <RauSwatch color={category.color} size={12} />
        <Text style={[s.role, { color: rauInk(category.color) }]}>{`${code} · ${role}`}</Text>
      </View>
      <CfgRow label={t(lang, 'sim.loadout_seal')} value={color} />
    </>
  );
}

/** The replica that a challenge imposes. */
export function MarcadoraCard({ level }: { level: ChallengeDef }) {
  const lang = useLang();
  const { loadout, category } = useMemo(() => challengeMarcadora(level), [level]);
  return (
    <CardColumn>
      <MiraButton />
      <Card>
        <Text style={s.title}>{t(lang, 'sim.loadout_hdr')}</Text>
        {category && <CategoryRows category={category} />}
        <CfgRow label="FPS" value={String(loadout.fps)} />
        <CfgRow label="BB" value={bbText(loadout.bb)} last />
      </Card>
    </CardColumn>
  );
}

const s = themed(() => ({
  title: { paddingTop: 4, ...textStyle.micro, letterSpacing: 1.5, color: tokens.color.amber },
  category: { flexDirection: 'row', alignItems: 'center', gap: 5, paddingVertical: 4 },
  role: { flexShrink: 1, ...textStyle.caption, fontWeight: '700' },
}));
