import { useEffect, useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { conf } from '#/core/conf';
import {
  markSatisfactionPrompted,
  pendingItems,
  recordUsageSession,
  SATISFACTION_CHOICES,
  type SatisfactionAnswers,
  type SatisfactionItem,
  shouldPromptSatisfaction,
  submitSatisfaction,
} from '#/core/diagnostics/satisfaction';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { appConfig } from '#/platform/system/appConfig';
import { exposeToDriver } from '#/platform/system/testDriver';
import { Press } from '#/ui/controls/Press';
import { themed, tokens } from '#/ui/theme';
import { NoticeCard } from './NoticeCard';

const { lowScoreMax, noteMaxLen } = conf.satisfaction;
const QUESTIONS = [
  { item: 'q1', field: 'mostUsed' },
  { item: 'q2', field: 'improveFirst' },
  { item: 'q3', field: 'recommend' },
] as const;

exposeToDriver({ recordUsageSession });

export function SatisfactionModal() {
  const lang = useLang();
  const [pending, setPending] = useState<SatisfactionItem[]>([]);
  const [visible, setVisible] = useState(false);
  const [answers, setAnswers] = useState<SatisfactionAnswers>({});

  useEffect(() => {
    const ask = async () => {
      if (!(await shouldPromptSatisfaction(Date.now()))) return;
      const items = await pendingItems();
      setPending(items);
      setVisible(items.length > 0);
    };
    void ask().catch(() => {});
  }, []);

  const { score = 0, note = '' } = answers;
  const answer = (given: SatisfactionAnswers) => setAnswers((current) => ({ ...current, ...given }));
  const asksWhy = score >= 1 && score <= lowScoreMax;

  const close = () => {
    void markSatisfactionPrompted(Date.now());
    setVisible(false);
  };
  const send = () => {
    void submitSatisfaction({ ...answers, note: asksWhy ? note.trim() : undefined }, appConfig.version);
    close();
  };

  return (
    <NoticeCard
      visible={visible}
      avoidsKeyboard
      title={t(lang, 'telemetry.sat_title')}
      lead={t(lang, 'telemetry.sat_lead')}
      action={{
        label: t(lang, 'telemetry.sat_submit'),
        onPress: send,
        disabled: score === 0 && !QUESTIONS.some(({ field }) => answers[field]),
      }}
      later={{ label: t(lang, 'telemetry.sat_later'), onPress: close }}
    >
      {pending.includes('rating') && (
        <>
          <View style={styles.stars} accessibilityRole="radiogroup">
            {[1, 2, 3, 4, 5].map((star) => (
              <Press
                key={star}
                reach={4}
                accessibilityRole="radio"
                accessibilityLabel={String(star)}
                aria-checked={star === score}
                onPress={() => answer({ score: star })}
              >
                <Text allowFontScaling={false} style={[styles.star, star <= score && styles.lit]}>
                  {star <= score ? '★' : '☆'}
                </Text>
              </Press>
            ))}
          </View>
          {score === 0 && <Text style={styles.hint}>{t(lang, 'telemetry.sat_rate_hint')}</Text>}
          {asksWhy && (
            <>
              <Text style={styles.question}>{t(lang, 'telemetry.sat_note_label')}</Text>
              <TextInput
                multiline
                value={note}
                maxLength={noteMaxLen}
                onChangeText={(text) => answer({ note: text })}
                accessibilityLabel={t(lang, 'telemetry.sat_note_label')}
                placeholder={t(lang, 'telemetry.sat_note_ph')}
                placeholderTextColor={tokens.color.faint}
                style={styles.note}
              />
            </>
          )}
        </>
      )}
      {QUESTIONS.filter(({ item }) => pending.includes(item)).map(({ item, field }) => (
        <View key={item} accessibilityRole="radiogroup" accessibilityLabel={t(lang, `telemetry.sat_${item}`)}>
          <Text style={styles.question}>{t(lang, `telemetry.sat_${item}`)}</Text>
          <View style={styles.chips}>
            {SATISFACTION_CHOICES[item].map((value) => {
              const picked = answers[field] === value;
              return (
                <Press
                  key={value}
                  reach={3}
                  accessibilityRole="radio"
                  aria-checked={picked}
                  style={[styles.chip, picked && styles.picked]}
                  onPress={() => answer({ [field]: value })}
                >
                  <Text style={[styles.chipText, picked && styles.pickedText]}>
                    {t(lang, `telemetry.sat_${item}_${value}` as TextKey)}
                  </Text>
                </Press>
              );
            })}
          </View>
        </View>
      ))}
    </NoticeCard>
  );
}

const styles = themed(() => ({
  stars: { flexDirection: 'row', justifyContent: 'center', gap: 12, marginTop: 16 },
  star: { color: tokens.color.dim, fontSize: 36 },
  lit: { color: tokens.color.amber },
  hint: { marginTop: 4, textAlign: 'center', color: tokens.color.dim, fontSize: 12 },
  question: { marginTop: 18, marginBottom: 8, color: tokens.color.fg, fontSize: 14 },
  note: {
    minHeight: 72,
    padding: 12,
    textAlignVertical: 'top',
    borderWidth: 1,
    borderColor: tokens.color.border,
    borderRadius: tokens.radius.sm,
    backgroundColor: tokens.color.panel,
    color: tokens.color.ink,
    fontSize: 14,
  },
  // Far enough apart that no row takes another's touches, nor the next question the last row's.
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 12, paddingBottom: 6 },
  chip: {
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 1,
    borderColor: tokens.color.borderSoft,
    borderRadius: tokens.radius.pill,
    backgroundColor: tokens.color.panel,
  },
  chipText: { color: tokens.color.dim, fontSize: 13 },
  picked: { borderColor: tokens.color.green, backgroundColor: tokens.color.greenMuted },
  pickedText: { color: tokens.color.onFill },
}));
