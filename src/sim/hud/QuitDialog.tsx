import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { HudButton } from './HudButton';
import { HudCard } from './HudCard';
import { LAYER } from './layers';

export function QuitDialog({ onStay, onQuit }: { onStay: () => void; onQuit: () => void }) {
  const lang = useLang();
  return (
    <HudCard
      layer={LAYER.quitDialog}
      title={t(lang, 'sim.back_abort_title')}
      text={t(lang, 'sim.back_abort_sub')}
      maxWidth={320}
      onDismiss={onStay}
    >
      <View style={s.answers}>
        <HudButton size={46} style={s.answer} onPress={onStay}>
          <Text style={s.label}>{t(lang, 'sim.back_abort_stay')}</Text>
        </HudButton>
        <HudButton size={46} style={[s.answer, s.quit]} onPress={onQuit}>
          <Text style={[s.label, s.quitLabel]}>{t(lang, 'sim.back_abort_leave')}</Text>
        </HudButton>
      </View>
    </HudCard>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    answers: { alignSelf: 'stretch', flexDirection: 'row', gap: 10, marginTop: 8 },
    answer: { flex: 1, paddingHorizontal: 6 },
    quit: { borderColor: color.amber },
    label: { ...textStyle.data, fontWeight: '700', letterSpacing: 1, textAlign: 'center', color: color.green },
    quitLabel: { color: color.amber },
  };
});
