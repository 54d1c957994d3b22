import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { fmtDate } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { LogScaffold, LogState } from '#/ui/page/LogScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { RecordingDetail } from './RecordingDetail';
import { listRecordings, type Recording } from './recordings';

export function GroupTracks() {
  const lang = useLang();
  const { data: recordings, loading, reload } = useReloadable(listRecordings, []);
  const [openId, setOpenId] = useState<string | null>(null);

  const onDeleted = () => {
    setOpenId(null);
    void reload();
  };

  return (
    <LogScaffold title={t(lang, 'grouptrack.tracks_title')}>
      <LogState loading={loading} empty={recordings.length === 0} emptyText={t(lang, 'grouptrack.tracks_empty')} />
      {recordings.map((recording) => {
        const open = recording.groupId === openId;
        return (
          <View key={recording.groupId} style={[s.card, open && s.open]}>
            <CardHead recording={recording} open={open} onPress={() => setOpenId(open ? null : recording.groupId)} />
            {open && <RecordingDetail recording={recording} onDeleted={onDeleted} />}
          </View>
        );
      })}
    </LogScaffold>
  );
}

function CardHead({ recording, open, onPress }: { recording: Recording; open: boolean; onPress: () => void }) {
  const lang = useLang();
  const facts = [
    fmtDate(new Date(recording.firstT * 1000).toJSON()),
    `${recording.operators} ${t(lang, 'grouptrack.tracks_ops')}`,
    `${recording.points} ${t(lang, 'grouptrack.rec_points')}`,
  ];
  return (
    <Press accessibilityRole="button" aria-expanded={open} style={s.head} onPress={onPress}>
      <View style={s.titles}>
        <Text numberOfLines={1} style={s.name}>
          {recording.name || t(lang, 'grouptrack.unnamed')}
        </Text>
        <Text style={s.facts}>{facts.join(' · ')}</Text>
      </View>
      <Text style={s.chevron}>{open ? '▾' : '▸'}</Text>
    </Press>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    card: {
      marginBottom: 10,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    open: { borderColor: color.green },
    head: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: 14 },
    titles: { flex: 1, minWidth: 0, gap: 4 },
    name: { ...textStyle.heading, color: color.fg },
    facts: { ...textStyle.label, color: color.dim },
    chevron: { ...textStyle.heading, color: color.green },
  };
});
