import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { onOnlineChange } from '#/core/online';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

interface Props {
  /** In place of "could not reach the server". */
  text?: string | null;
  /** Also runs by itself when the connection comes back. Must not fail. */
  onRetry: () => Promise<unknown>;
}

/** Says that the server failed, and leaves in sight what the screen still has. */
export function ServerNotice({ text, onRetry }: Props) {
  const lang = useLang();
  const [busy, run] = useOneAtATime();
  useEffect(() => onOnlineChange((online) => online && void run(onRetry)), [run, onRetry]);
  return (
    <View accessibilityRole="alert" style={s.strip}>
      <Text style={s.text}>{text ?? t(lang, 'equipment.receive_err_network')}</Text>
      <View style={s.action}>
        {busy ? (
          <OpsLoader size={22} label={t(lang, 'common.loading')} />
        ) : (
          <Press reach={12} accessibilityRole="button" onPress={() => run(onRetry)}>
            <Text style={s.retry}>{t(lang, 'common.retry')}</Text>
          </Press>
        )}
      </View>
    </View>
  );
}

const s = themed(() => ({
  strip: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 7,
    backgroundColor: alpha(tokens.color.amber, 0.14),
  },
  text: { flex: 1, ...textStyle.hint, color: tokens.color.fg },
  action: { minWidth: 44, alignItems: 'flex-end' },
  retry: { ...textStyle.data, letterSpacing: 1, color: tokens.color.ink },
}));
