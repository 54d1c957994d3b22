import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { BackButton } from '#/ui/controls/BackButton';
import { IconTrajectory } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { closeArTest } from './handles';

/** What stands on the stage while the range can't: always with a way out. */
export function StageNotice({ problem, children }: { problem?: string; children?: ReactNode }) {
  const lang = useLang();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[s.page, { paddingTop: top + 14 }]}>
      <BackButton onPress={closeArTest} />
      <View style={s.centre}>
        {problem && (
          <>
            <IconTrajectory color={tokens.color.green} size={44} />
            <Text style={s.title}>{t(lang, 'sim.launch')}</Text>
            <Text style={s.problem} role="alert">
              {problem}
            </Text>
          </>
        )}
        {children}
      </View>
    </View>
  );
}

const s = themed(() => ({
  page: { flex: 1, paddingHorizontal: 18, backgroundColor: tokens.color.bg },
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 14, paddingBottom: 56 },
  title: { ...textStyle.subtitle, color: tokens.color.fg, textAlign: 'center' },
  problem: { ...textStyle.data, color: tokens.color.amber, textAlign: 'center' },
}));
