import { useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { isNetworkError, refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { inform } from '#/ui/dialogs/inform';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { type Broadcast, listBroadcasts, type Message, sendBroadcast } from './commandApi';
import { BLANK_DRAFT, type Draft, hasTexts, messageOf } from './draft';

/** The message being written for a game, what became of the last one, and those sent before. */
export function useBroadcast(publicId: string) {
  const lang = useLang();
  const navigation = useNavigation();
  const [draft, setDraft] = useState(BLANK_DRAFT);
  const [outcome, setOutcome] = useState<{ error?: string; sentTo?: number }>({});
  const [recent, setRecent] = useState<Broadcast[]>([]);
  const [recentInDoubt, setRecentInDoubt] = useState(false);
  const [sending, run] = useOneAtATime();

  /** The ids of the messages sent so far, or null while they are not known. */
  const sent = useRef<string[] | null>(null);
  /** A message whose answer did not come. */
  const unanswered = useRef<Message | null>(null);

  const showAsSent = useCallback((title: string, sentTo: number) => {
    setOutcome({ sentTo });
    // The next one may be half written by now.
    setDraft((now) => (messageOf(now).title === title ? { ...BLANK_DRAFT, email: now.email } : now));
  }, []);

  /** Tells whether a message without an answer has turned out to be sent. */
  const loadRecent = useCallback(async () => {
    try {
      const { broadcasts } = await listBroadcasts(publicId);
      setRecent(broadcasts);
      setRecentInDoubt(false);
      const before = sent.current;
      const arrived =
        before && broadcasts.find((one) => one.title === unanswered.current?.title && !before.includes(one.uuid));
      if (arrived) showAsSent(arrived.title, arrived.recipient_count);
      sent.current = broadcasts.map(({ uuid }) => uuid);
      unanswered.current = null;
      return Boolean(arrived);
    } catch (error) {
      logError('broadcast.list', error);
      setRecentInDoubt(true);
      return false;
    }
  }, [publicId, showAsSent]);
  useEffect(() => void loadRecent(), [loadRecent]);

  async function send() {
    if (!hasTexts(draft)) return setOutcome({ error: t(lang, 'messaging.err_title_body') });
    setOutcome({});
    const message = messageOf(draft);
    // Whoever does as the error says must not tell everybody twice.
    if (JSON.stringify(message) === JSON.stringify(unanswered.current) && (await loadRecent())) return;
    try {
      const { recipient_count } = await sendBroadcast(publicId, message);
      showAsSent(message.title, recipient_count);
      sent.current = null;
      await loadRecent();
    } catch (error) {
      logError('broadcast.send', error);
      setOutcome({ error: refusalOf(error) ?? t(lang, 'messaging.err_send') });
      // Perhaps only the answer was lost.
      if (isNetworkError(error)) {
        unanswered.current = message;
        setRecentInDoubt(true);
      }
      // Whoever did not wait for the answer believes the players told.
      if (!navigation.isFocused()) {
        inform(draft.title.trim(), t(lang, 'messaging.err_send'));
      }
    }
  }

  function edit(fields: Partial<Draft>) {
    // The list tells by the title alone, and would take the first text for the corrected one.
    if (unanswered.current) sent.current = null;
    setDraft((now) => ({ ...now, ...fields }));
  }

  return {
    draft,
    edit,
    sending,
    send: () => run(send),
    ...outcome,
    recent,
    recentInDoubt,
    loadRecent,
  };
}
