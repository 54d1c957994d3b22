/*
 * Shows a position on a small map by loading a bundled page into a web view and ending it with a
 * script that calls the page's showField.
 */
import { View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { WebPage } from '#/platform/view/webPage';
import { themed, tokens } from '#/ui/theme';
import page from './miniMap.page.json';

export function FieldMiniMap({ lat, lng, height = 180 }: { lat: number; lng: number; height?: number }) {
  const lang = useLang();
  // Number makes sure that each coordinate enters the script as a number and not as other text.
  // The call comes last because showField has to be defined before it runs.
  const html = `${page}<script>showField(${Number(lat)}, ${Number(lng)}, '${tokens.color.green}')</script>`;
  return (
    <View style={[s.box, { height }]}>
      <WebPage label={t(lang, 'tabs.map')} html={html} style={s.page} />
    </View>
  );
}

const s = themed(() => ({
  box: {
    marginTop: 10,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: tokens.color.borderSoft,
    borderRadius: tokens.radius.sm,
  },
  page: { flex: 1, backgroundColor: '#000000' },
}));
