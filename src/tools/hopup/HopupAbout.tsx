import { Text } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { HopUpDiagram, TrajectoryHopDiagram } from './HopupDiagrams';

interface Props {
  page: 1 | 2;
  onNext: () => void;
  onClose: () => void;
}

export function HopupAbout({ page, onNext, onClose }: Props) {
  const lang = useLang();
  if (page === 1)
    return (
      <>
        <TrajectoryHopDiagram
          labels={{
            tooMuch: t(lang, 'tools.hop_about_traj_toomuch'),
            best: t(lang, 'tools.hop_about_traj_best'),
            notEnough: t(lang, 'tools.hop_about_traj_notenough'),
            title: t(lang, 'tools.hop_about_traj_title'),
          }}
        />
        <Text style={s.text}>{t(lang, 'tools.hop_about_p2')}</Text>
        <Button label={t(lang, 'tools.hop_about_next')} onPress={onNext} />
      </>
    );
  return (
    <>
      <HopUpDiagram
        labels={{
          lift: t(lang, 'tools.hop_about_lift'),
          path: t(lang, 'tools.hop_about_path'),
          lower: t(lang, 'tools.hop_about_lower'),
          higher: t(lang, 'tools.hop_about_higher'),
          fire: t(lang, 'tools.hop_about_fire'),
          airflow: t(lang, 'tools.hop_about_airflow'),
          title: t(lang, 'tools.hop_about_diagram'),
        }}
      />
      <Text style={s.text}>{t(lang, 'tools.hop_about_p1')}</Text>
      <Button label={t(lang, 'tools.hop_about_close')} onPress={onClose} />
    </>
  );
}

const s = themed(() => ({
  text: { marginBottom: 16, ...textStyle.paragraph, lineHeight: 21, color: tokens.color.fg },
}));
