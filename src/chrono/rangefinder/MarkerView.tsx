import { useEffect, useState } from 'react';
import { Image, Text, View } from 'react-native';
import { conf } from '#/core/conf';
import { fill } from '#/i18n/fill';
import type { Lang } from '#/i18n/languages';
import { type TextKey, t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { MARKER_FILE, saveMarkerToGallery, shareMarkerPdf } from './markerExport';
import { generateMarkerPng } from './markerVision';
import { Hint, Message } from './modalParts';
import { type ExportResult, pngUri } from './sheets';

const mm = conf.chronograph.rangefinder.markerMm;

type Action = 'pdf' | 'save';
type Outcome = ExportResult & { kind: Action };

const RESULT_TEXTS = {
  pdf: 'tools.chrono_marker_shared',
  save: 'tools.chrono_marker_saved',
  unavailable: 'tools.chrono_marker_needs_build',
  denied: 'tools.chrono_marker_denied',
  error: 'tools.chrono_marker_failed',
} satisfies Record<string, TextKey>;

interface Props {
  visible: boolean;
  onClose: () => void;
  lang: Lang;
}

/** Shows the rangefinder's marker, and gets it out of the phone to be printed. */
export function MarkerView({ visible, onClose, lang }: Props) {
  // Undefined until the first answer; null when no picture could be made.
  const [png, setPng] = useState<string | null>();
  const [busy, setBusy] = useState<Action | null>(null);
  const [result, setResult] = useState<Outcome | null>(null);

  useEffect(() => {
    if (!visible) return;
    setResult(null);
    void generateMarkerPng().then(setPng);
  }, [visible]);

  const title = t(lang, 'tools.chrono_marker_title');
  const caption = fill(t(lang, 'tools.chrono_marker_print_label'), { mm });
  const disabled = !png || busy !== null;

  async function exportAs(kind: Action): Promise<void> {
    if (!png) return;
    setBusy(kind);
    setResult(null);
    const exporting = kind === 'pdf' ? shareMarkerPdf(png, mm, caption, title) : saveMarkerToGallery(png, MARKER_FILE);
    setResult({ ...(await exporting), kind });
    setBusy(null);
  }

  return (
    <ToolModal visible={visible} title={title} onClose={onClose}>
      <View style={s.body}>
        <Hint text={t(lang, 'tools.chrono_marker_intro')} />
        <View style={s.paper}>
          {png ? (
            <Image accessibilityLabel={title} source={{ uri: pngUri(png) }} resizeMode="contain" style={s.marker} />
          ) : (
            <Text style={s.placeholder}>
              {t(lang, png === null ? 'tools.chrono_marker_needs_build' : 'tools.chrono_marker_generating')}
            </Text>
          )}
        </View>
        <Hint text={fill(t(lang, 'tools.chrono_marker_size'), { mm })} />
        <Button
          label={t(lang, busy === 'pdf' ? 'tools.chrono_marker_sharing' : 'tools.chrono_marker_share_pdf')}
          size="sm"
          disabled={disabled}
          onPress={() => exportAs('pdf')}
        />
        <Button
          label={t(lang, busy === 'save' ? 'tools.chrono_marker_saving' : 'tools.chrono_marker_save')}
          variant="outline"
          size="sm"
          disabled={disabled}
          onPress={() => exportAs('save')}
        />
        {result && <Message text={t(lang, RESULT_TEXTS[result.ok ? result.kind : result.reason])} good={result.ok} />}
        <Hint text={t(lang, 'tools.chrono_marker_print_tip')} />
      </View>
    </ToolModal>
  );
}

const s = themed(() => ({
  body: { gap: 10 },
  // White in both themes: a marker is only read with a light rim round it.
  paper: {
    minHeight: 180,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 12,
    backgroundColor: '#ffffff',
    borderRadius: tokens.radius.sm,
  },
  marker: { width: 200, height: 200 },
  placeholder: { ...textStyle.note, textAlign: 'center', color: '#444444' },
}));
