/*
 * Offers the ready-made target patterns as buttons, each with its name above a summary of count
 * and distances. A press works on the field at once, without a draft or a confirmation, and then
 * tells the caller.
 */
import { Text } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { PATTERN_IDS } from '#/sim/engine/targets/patterns';
import { applyPattern } from '#/sim/engine/targets/targets';
import { HudButton } from '#/sim/hud/HudButton';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { patternSummary } from './draft';

export function PatternList({ onApplied }: { onApplied: () => void }) {
  const lang = useLang();
  return (
    <>
      {PATTERN_IDS.map((id) => (
        <HudButton
          key={id}
          size={44}
          style={s.pattern}
          onPress={() => {
            // The targets are changed before the caller hears of it, because the panel that holds
            // this list closes itself in onApplied and takes the list with it.
            applyPattern(id);
            onApplied();
          }}
        >
          <Text style={s.name}>{t(lang, `sim.pat_${id}`)}</Text>
          <Text style={s.note}>{patternSummary(id)}</Text>
        </HudButton>
      ))}
      <Text style={s.note}>{t(lang, 'sim.pat_replaces')}</Text>
    </>
  );
}

const s = themed(() => ({
  pattern: { flexDirection: 'column', alignItems: 'flex-start', paddingHorizontal: 10, paddingVertical: 4 },
  name: { ...textStyle.detail, fontWeight: '700', color: tokens.color.fg },
  note: { ...textStyle.caption, lineHeight: 14, color: tokens.color.dim },
}));
