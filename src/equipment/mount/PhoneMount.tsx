import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSession } from '#/account/session';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Segmented } from '#/ui/controls/choices';
import { ModelViewer } from '#/ui/display/ModelViewer';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { type PhoneMountVariant, phoneMountVariants, shareStlFromUrl } from './accessories';

export function PhoneMount() {
  const { lang, user, requireAuth } = useSession();
  return (
    <ToolScaffold title={t(lang, 'tools.phone_mount_title')} scroll={false}>
      {user ? (
        <Variants key={user.id} />
      ) : (
        <View style={s.middle}>
          <Text style={s.note}>{t(lang, 'tools.pm_members_only')}</Text>
          <Button label={t(lang, 'base.guest_cta')} onPress={() => requireAuth()} />
        </View>
      )}
    </ToolScaffold>
  );
}

function Variants() {
  const lang = useLang();
  const insets = useSafeAreaInsets();
  const [variants, setVariants] = useState<PhoneMountVariant[] | 'loading'>('loading');
  const [hand, setHand] = useState('r');
  const [error, setError] = useState(false);
  const [busy, run] = useOneAtATime();

  useEffect(() => {
    void phoneMountVariants().then((offered) => {
      setVariants(offered);
      if (offered.length && !offered.some((variant) => variant.hand === 'r')) setHand(offered[0].hand);
    });
  }, []);

  if (variants === 'loading') {
    return (
      <View style={s.middle}>
        <OpsLoader size={48} label={t(lang, 'tools.pm_loading')} style={s.loader} />
      </View>
    );
  }
  const variant = variants.find((candidate) => candidate.hand === hand) ?? variants[0];
  if (!variant) {
    return (
      <View style={s.middle}>
        <Text style={s.note}>{t(lang, 'tools.pm_offline')}</Text>
      </View>
    );
  }

  const download = () =>
    run(async () => {
      setError(false);
      setError(!(await shareStlFromUrl(variant.stl_url, variant.stl_filename, t(lang, 'tools.pm_download'))).ok);
    });

  return (
    <View style={[s.page, { paddingBottom: insets.bottom + 20 }]}>
      <ModelViewer key={variant.hand} url={variant.model_url} interactive style={s.viewer} />
      <Text style={s.camo}>{t(lang, 'tools.pm_note')}</Text>
      {variants.length > 1 && (
        <>
          <Text style={s.label}>{t(lang, 'tools.pm_hand_label')}</Text>
          <Segmented
            options={[
              { value: 'r', label: t(lang, 'tools.pm_hand_r') },
              { value: 'l', label: t(lang, 'tools.pm_hand_l') },
            ]}
            value={hand}
            onChange={setHand}
          />
        </>
      )}
      {error && <Text style={s.error}>{t(lang, 'tools.pm_share_error')}</Text>}
      <Button variant="neutral" label={t(lang, 'tools.pm_download')} disabled={busy} onPress={download} />
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    middle: { flex: 1, justifyContent: 'center', gap: 20, paddingHorizontal: 28, paddingBottom: 60 },
    loader: { alignSelf: 'center' },
    note: { textAlign: 'center', ...textStyle.paragraph, lineHeight: 21, color: color.dim },
    page: { flex: 1, paddingHorizontal: 18 },
    viewer: { flex: 1, borderWidth: 1, borderColor: color.border, borderRadius: radius.sm },
    camo: { marginTop: 10, marginBottom: 16, ...textStyle.hint, lineHeight: 17, color: color.dim },
    label: { marginBottom: 7, ...textStyle.caption, letterSpacing: 2, color: color.dim },
    error: { marginBottom: 10, ...textStyle.hint, color: color.dangerInk },
  };
});
