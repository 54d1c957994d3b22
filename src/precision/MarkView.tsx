import { Text, View } from 'react-native';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { shared } from './styles';
import { TargetCanvas } from './TargetCanvas';
import type { TargetImpact } from './target';

interface Props {
  lang: string;
  impacts: TargetImpact[];
  onChange: (change: (impacts: TargetImpact[]) => TargetImpact[]) => void;
  onDetect: (mode: 'red' | 'auto') => void;
  onRegister: () => void;
}

export function MarkView({ lang, impacts, onChange, onDetect, onRegister }: Props) {
  const addImpact = (impact: TargetImpact) => onChange((list) => [...list, impact]);
  const removeImpact = (index: number) => onChange((list) => list.filter((impact) => impact !== impacts[index]));
  return (
    <>
      <SectionHeader label={t(lang, 'precision.mark_head')} style={shared.firstHeading} />
      <Text style={shared.hint}>{t(lang, 'precision.mark_hint')}</Text>
      <TargetCanvas impacts={impacts} onAdd={addImpact} onRemove={removeImpact} />
      <Text aria-live="polite" style={s.count}>
        {impacts.length} {t(lang, 'precision.impacts')}
      </Text>
      <View style={s.buttons}>
        <Button label={t(lang, 'precision.mark_detect')} variant="outline" size="sm" onPress={() => onDetect('red')} />
        <Button
          label={t(lang, 'precision.mark_detect_auto')}
          variant="outline"
          size="sm"
          onPress={() => onDetect('auto')}
        />
        <View style={shared.row}>
          <Button
            label={t(lang, 'precision.clear')}
            variant="neutral"
            style={shared.lesser}
            onPress={() => onChange(() => [])}
          />
          <Button
            label={t(lang, 'precision.to_register')}
            disabled={impacts.length === 0}
            style={shared.greater}
            onPress={onRegister}
          />
        </View>
      </View>
    </>
  );
}

const s = themed(() => ({
  count: { marginVertical: 12, textAlign: 'center', ...textStyle.value, color: tokens.color.fg },
  buttons: { gap: 10 },
}));
