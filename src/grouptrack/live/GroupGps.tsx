import { useNavigation } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { Text, View } from 'react-native';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { activeGroup } from '#/grouptrack/session/activeGroup';
import { endExpiredGroups, resumeGroup } from '#/grouptrack/session/manager';
import { activeResumable, type GroupSessionRow, list, markEnded } from '#/grouptrack/session/sessionStore';
import { nowSec } from '#/grouptrack/tracks/time';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { BackButton } from '#/ui/controls/BackButton';
import { CheckRow } from '#/ui/controls/CheckRow';
import { LinkRow } from '#/ui/controls/LinkRow';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { AuthField } from '#/ui/fields/AuthField';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { Screen } from '#/ui/page/Screen';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { RecentGroups } from './RecentGroups';
import { notificationTexts } from './texts';

const MOST_RECENT = 6;
const NAME_MAX = 40;

interface History {
  resumable: GroupSessionRow | null;
  recent: GroupSessionRow[];
}

export function GroupGps() {
  const lang = useLang();
  const navigation = useNavigation();
  const active = activeGroup.use();
  const [busy, once] = useOneAtATime();

  const load = useCallback(async (): Promise<History> => {
    await endExpiredGroups();
    return {
      resumable: active ? null : await activeResumable(nowSec()),
      recent: (await list()).slice(0, MOST_RECENT),
    };
  }, [active]);
  const { data: history, failed, reload } = useReloadable<History | null>(load, null);
  const resumable = history?.resumable;
  const current = active?.invite ?? (resumable && { groupId: resumable.group_id, name: resumable.name });

  async function goLive(): Promise<void> {
    try {
      if (active || (resumable && (await resumeGroup(resumable, notificationTexts(lang))))) {
        navigation.navigate('GroupLive');
      } else if (resumable) {
        // Its key is gone.
        await markEnded(resumable.group_id);
        await reload();
      }
    } catch (error) {
      logError('grouptrack.resume', error);
    }
  }

  return (
    <Screen
      title={t(lang, 'grouptrack.title')}
      subtitle={t(lang, 'grouptrack.subtitle')}
      before={<BackButton onPress={navigation.goBack} />}
    >
      <Text style={s.intro}>{t(lang, 'grouptrack.intro')}</Text>
      {current ? (
        <>
          <BigButton
            label={t(lang, 'grouptrack.resume')}
            sub={(current.name ?? '').toUpperCase()}
            busy={busy}
            onPress={() => once(goLive)}
          />
          <Text style={s.note}>{t(lang, 'grouptrack.one_at_a_time')}</Text>
        </>
      ) : (
        // Until the store has answered there may be a group to resume.
        (history || failed) && <NewGroup />
      )}
      <RecentGroups rows={history?.recent ?? []} currentId={current?.groupId} onChanged={reload} />
      <LinkRow
        label={t(lang, 'grouptrack.tracks_open')}
        summary={t(lang, 'grouptrack.tracks_open_sub')}
        style={s.tracks}
        onPress={() => navigation.navigate('GroupTracks')}
      />
    </Screen>
  );
}

function NewGroup() {
  const lang = useLang();
  const navigation = useNavigation();
  const [name, setName] = useState('');
  const [record, setRecord] = useState(conf.groupTrack.record.enabledDefault);
  return (
    <>
      <AuthField
        label={t(lang, 'grouptrack.create_name')}
        placeholder={t(lang, 'grouptrack.create_name_ph')}
        autoCapitalize="words"
        maxLength={NAME_MAX}
        value={name}
        onChange={setName}
      />
      <View style={s.record}>
        <CheckRow
          label={t(lang, 'grouptrack.rec_create')}
          sub={t(lang, 'grouptrack.rec_create_sub')}
          checked={record}
          onToggle={setRecord}
        />
      </View>
      <BigButton
        label={t(lang, 'grouptrack.create')}
        sub={t(lang, 'grouptrack.create_sub')}
        disabled={!name.trim()}
        onPress={() => navigation.navigate('GroupConsent', { mode: 'create', name: name.trim(), record })}
      />
      <BigButton
        label={t(lang, 'grouptrack.join')}
        sub={t(lang, 'grouptrack.join_sub')}
        tone="amber"
        onPress={() => navigation.navigate('GroupScan')}
      />
    </>
  );
}

interface BigButtonProps {
  label: string;
  sub: string;
  tone?: 'green' | 'amber';
  disabled?: boolean;
  busy?: boolean;
  onPress: () => void;
}

function BigButton({ label, sub, tone = 'green', disabled, busy, onPress }: BigButtonProps) {
  const color = tokens.color[tone];
  const off = disabled || busy;
  return (
    <Press
      accessibilityRole="button"
      disabled={off}
      style={({ pressed }) => [
        s.big,
        { borderColor: color, backgroundColor: alpha(color, pressed ? 0.16 : 0.06) },
        off && s.off,
      ]}
      onPress={onPress}
    >
      {busy ? (
        <OpsLoader size={24} label={label} />
      ) : (
        <>
          <Text style={[s.bigLabel, { color }]}>{label}</Text>
          <Text numberOfLines={3} style={s.bigSub}>
            {sub}
          </Text>
        </>
      )}
    </Press>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    intro: { marginTop: 4, marginBottom: 20, ...textStyle.paragraph, lineHeight: 20, color: color.dim },
    note: { ...textStyle.hint, lineHeight: 17, color: color.dim },
    record: { marginBottom: 20 },
    big: {
      minHeight: 72,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 4,
      marginBottom: 12,
      padding: 12,
      borderWidth: 1,
      borderRadius: radius.sm,
    },
    off: { opacity: 0.45 },
    bigLabel: { ...textStyle.heading, fontWeight: '700', letterSpacing: 2, textAlign: 'center' },
    bigSub: { ...textStyle.detail, textAlign: 'center', color: color.dim },
    tracks: { marginTop: 20 },
  };
});
