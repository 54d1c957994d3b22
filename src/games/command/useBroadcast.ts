import { useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { isNetworkError, refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { inform } from '#/ui/dialogs/inform';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { type Broadcast, listBroadcasts, sendBroadcast } from './commandApi';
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

  const loadRecent = useCallback(async () => {
    try {
      setRecent((await listBroadcasts(publicId)).broadcasts);
      setRecentInDoubt(false);
    } catch (error) {
      logError('broadcast.list', error);
      setRecentInDoubt(true);
    }
  }, [publicId]);
  useEffect(() => void loadRecent(), [loadRecent]);

  async function send() {
    if (!hasTexts(draft)) return setOutcome({ error: t(lang, 'messaging.err_title_body') });
    setOutcome({});
    try {
      const { recipient_count } = await sendBroadcast(publicId, messageOf(draft));
      setOutcome({ sentTo: recipient_count });
      setDraft(({ email }) => ({ ...BLANK_DRAFT, email }));
      await loadRecent();
    } catch (error) {
      logError('broadcast.send', error);
      setOutcome({ error: refusalOf(error) ?? t(lang, 'messaging.err_send') });
      // Perhaps only the answer was lost.
      if (isNetworkError(error)) setRecentInDoubt(true);
      // Whoever did not wait for the answer believes the players told.
      if (!navigation.isFocused()) {
        inform(draft.title.trim(), t(lang, 'messaging.err_send'));
      }
    }
  }

  return {
    draft,
    edit: (fields: Partial<Draft>) => setDraft((now) => ({ ...now, ...fields })),
    sending,
    send: () => run(send),
    ...outcome,
    recent,
    recentInDoubt,
    loadRecent,
  };
}
