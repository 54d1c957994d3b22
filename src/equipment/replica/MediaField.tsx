import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import type { useWriting } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { MediaImage } from './MediaImage';
import { deleteMedia, type PickedMedia } from './media';

type Pick = () => Promise<PickedMedia | null>;

interface Props {
  label: string;
  media: PickedMedia | null;
  /** The file that the replica still has. Only a save may delete it. */
  stored: string | null;
  onChange: (media: PickedMedia | null) => void;
  pickers: { label: TextKey; pick: Pick }[];
  picking: ReturnType<typeof useWriting>;
  disabled: boolean;
}

export function MediaField({ label, media, stored, onChange, pickers, picking: [busy, write], disabled }: Props) {
  const lang = useLang();
  const off = busy || disabled;

  const swap = (next: PickedMedia | null) => {
    if (media && media.uri !== stored) void deleteMedia(media.uri);
    onChange(next);
  };
  const pickWith = (pick: Pick) => () =>
    write(async () => {
      const picked = await pick();
      if (picked) swap(picked);
    });

  return (
    <View role="group" aria-label={label} style={fieldStyle.wrap}>
      <Text style={fieldStyle.label}>{label}</Text>
      <View style={s.row}>
        <View style={s.preview}>
          {busy ? (
            <OpsLoader size={28} label={t(lang, 'common.loading')} />
          ) : media?.kind === 'pdf' ? (
            <Text style={s.pdf}>PDF</Text>
          ) : media ? (
            <MediaImage path={media.uri} label={label} style={s.image} />
          ) : (
            <Text style={s.none}>—</Text>
          )}
        </View>
        <View style={s.buttons}>
          {pickers.map((picker) => (
            <Press
              key={picker.label}
              reach={4}
              accessibilityRole="button"
              disabled={off}
              style={[s.button, off && s.off]}
              onPress={pickWith(picker.pick)}
            >
              <Text style={s.buttonLabel}>{t(lang, picker.label)}</Text>
            </Press>
          ))}
          {media && (
            <Press
              reach={4}
              accessibilityRole="button"
              disabled={off}
              style={[s.button, off && s.off]}
              onPress={() => swap(null)}
            >
              <Text style={[s.buttonLabel, s.remove]}>{t(lang, 'equipment.media_remove')}</Text>
            </Press>
          )}
        </View>
      </View>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    row: { flexDirection: 'row', gap: 14 },
    preview: {
      width: 84,
      height: 84,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    image: { width: '100%', height: '100%' },
    pdf: { ...textStyle.input, fontWeight: '700', color: color.amber },
    none: { ...textStyle.input, color: color.faint },
    buttons: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignContent: 'center', gap: 8 },
    button: {
      paddingHorizontal: 12,
      paddingVertical: 10,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    off: { opacity: 0.5 },
    buttonLabel: { ...textStyle.label, letterSpacing: 1, color: color.green },
    remove: { color: color.dangerInk },
  };
});
