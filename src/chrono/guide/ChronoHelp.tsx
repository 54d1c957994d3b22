/*
 * Leads through a guide of five pages in a dialog, with a mark for each page, a diagram on the
 * later ones and buttons to go back and on. The page belongs to the caller, who passes `step` and
 * `setStep`; only whether the marker view is open is kept here. Titles and bodies come from
 * translation keys built from the step, and `HelpBody` turns a body into paragraphs with bold
 * runs.
 */
import { useState } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { MarkerView } from '#/chrono/rangefinder/MarkerView';
import { conf } from '#/core/conf';
import type { Lang } from '#/i18n/languages';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { ChronoSetupDiagram } from './ChronoSetupDiagram';

/**
 * The literal tuple makes `GuideStep` the union of 1 to 5. Another page needs an entry here, a
 * higher `LAST_STEP` and its own title and body in the translations.
 */
const STEPS = [1, 2, 3, 4, 5] as const;
export type GuideStep = (typeof STEPS)[number];

/**
 * The diagram appears from this page on, so on pages 4 and 5.
 */
const BENCH_STEP = 4;
const LAST_STEP = 5;

interface Props {
  visible: boolean;
  step: GuideStep;
  setStep: (step: GuideStep) => void;
  onClose: () => void;
  lang: Lang;
}

export function ChronoHelp({ visible, step, setStep, onClose, lang }: Props) {
  // The marker view is rendered beside the dialog, not inside it, and closing it leaves the guide
  // on the same page.
  const [printing, setPrinting] = useState(false);
  const last = step === LAST_STEP;
  // Adding yields a plain number, hence the cast. It holds because page 1 has no back button and
  // the last page's button closes instead of moving, so the result stays within 1 to 5.
  const move = (by: 1 | -1) => setStep((step + by) as GuideStep);
  return (
    <>
      <ToolModal visible={visible} title={t(lang, 'tools.chrono_guide_title')} onClose={onClose} page={step}>
        <View style={s.marks}>
          {STEPS.map((mark) => (
            <View key={mark} style={[s.mark, mark === step && s.currentMark]} />
          ))}
        </View>
        <Text style={s.title}>{t(lang, `tools.chrono_help_s${step}_title`)}</Text>
        {step >= BENCH_STEP && <Bench lang={lang} />}
        <HelpBody text={t(lang, `tools.chrono_help_s${step}_body`)} />
        {last && (
          <Button
            variant="outline"
            size="sm"
            label={t(lang, 'tools.chrono_help_print_marker')}
            style={s.print}
            onPress={() => setPrinting(true)}
          />
        )}
        <View style={s.navigation}>
          {step > 1 && <Button variant="neutral" label={t(lang, 'tools.chrono_help_back')} onPress={() => move(-1)} />}
          <Button
            label={t(lang, last ? 'tools.chrono_help_close' : 'tools.chrono_help_next')}
            style={s.next}
            onPress={last ? onClose : () => move(1)}
          />
        </View>
      </ToolModal>
      <MarkerView visible={printing} onClose={() => setPrinting(false)} lang={lang} />
    </>
  );
}

function Bench({ lang }: { lang: Lang }) {
  // Follows the window when it is resized or turned. The diagram gets its width less 80, but at
  // most 380: a window of 400 gives 320, one of 500 gives 380.
  const window = useWindowDimensions();
  return (
    <View style={s.bench}>
      <ChronoSetupDiagram
        width={Math.min(380, window.width - 80)}
        distanceM={conf.chronograph.defaultDistanceM}
        labels={{
          title: t(lang, 'tools.chrono_setup_title'),
          subtitle: t(lang, 'tools.chrono_setup_subtitle'),
          replica: t(lang, 'tools.chrono_setup_replica'),
          phone: t(lang, 'tools.chrono_setup_phone'),
          plate: t(lang, 'tools.chrono_setup_plate'),
          aruco: t(lang, 'tools.chrono_setup_aruco'),
          echo: t(lang, 'tools.chrono_setup_echo'),
          safe: t(lang, 'tools.chrono_setup_safe'),
          danger: t(lang, 'tools.chrono_setup_danger'),
        }}
      />
    </View>
  );
}

/** Splitting at it leaves the bold runs at the odd places. */
const BOLD_RUN = /\*\*([^*]+)\*\*/;

/**
 * Blank lines separate the paragraphs, and each paragraph is its own key, so no two in a text may
 * be equal. One that opens with a bold run splits into an empty piece first, which keeps the bold
 * piece at place 1.
 */
export function HelpBody({ text }: { text: string }) {
  return text.split('\n\n').map((paragraph) => (
    <Text key={paragraph} style={s.paragraph}>
      {paragraph.split(BOLD_RUN).map((piece, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text never change places
        <Text key={place} style={place % 2 === 1 && s.bold}>
          {piece}
        </Text>
      ))}
    </Text>
  ));
}

const s = themed(() => {
  const { color, font } = tokens;
  return {
    marks: { flexDirection: 'row', gap: 6, marginBottom: 14 },
    mark: { flex: 1, height: 4, backgroundColor: color.borderSoft },
    currentMark: { backgroundColor: color.green },
    title: { marginBottom: 12, ...textStyle.detail, letterSpacing: 1, color: color.green },
    bench: { alignItems: 'center', marginBottom: 14 },
    paragraph: { marginBottom: 12, ...textStyle.paragraph, lineHeight: 21, color: color.fg },
    bold: { fontFamily: font.display, fontWeight: '700', color: color.green },
    print: { marginBottom: 10 },
    navigation: { flexDirection: 'row', gap: 10, marginTop: 4 },
    next: { flex: 1 },
  };
});
