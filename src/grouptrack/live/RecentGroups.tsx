import { Text, View } from 'react-native';
import { clearEndedGroups, removeGroup } from '#/grouptrack/session/manager';
import type { GroupSessionRow } from '#/grouptrack/session/sessionStore';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { confirmFirst } from './confirmFirst';
import { groupName } from './texts';

interface Props {
  rows: GroupSessionRow[];
  /** The group that runs or can be resumed. It can't be deleted. */
  currentId?: string;
  onChanged: () => void;
}

export function RecentGroups({ rows, currentId, onChanged }: Props) {
  const lang = useLang();
  if (rows.length === 0) return null;

  const clear = () =>
    confirmFirst('clear_ended', { logType: 'grouptrack.clearended' }, () => clearEndedGroups().finally(onChanged));
  return (
    <>
      <View style={s.head}>
        <Text style={s.heading}>{t(lang, 'grouptrack.recent')}</Text>
        {rows.some(({ status }) => status === 'ended') && (
          <Press accessibilityRole="button" onPress={clear}>
            <Text style={s.clear}>{t(lang, 'grouptrack.clear_ended')}</Text>
          </Press>
        )}
      </View>
      {rows.map((row) => (
        <GroupRow key={row.group_id} row={row} onDeleted={row.group_id === currentId ? undefined : onChanged} />
      ))}
    </>
  );
}

function GroupRow({ row, onDeleted }: { row: GroupSessionRow; onDeleted?: () => void }) {
  const lang = useLang();
  const name = groupName(lang, row.name);
  const details = [t(lang, `grouptrack.role_${row.role}`), t(lang, `grouptrack.state_${row.status}`)];
  if (row.recording) details.push(t(lang, 'grouptrack.rec_tag'));

  const remove = () =>
    confirmFirst('group_delete', { values: { name }, logType: 'grouptrack.remove' }, () =>
      removeGroup(row.group_id).finally(onDeleted),
    );
  return (
    <View style={s.row}>
      <View style={s.texts}>
        <Text numberOfLines={1} style={s.name}>
          {name}
        </Text>
        <Text style={s.details}>{details.join(' · ')}</Text>
      </View>
      {onDeleted && (
        <Press
          accessibilityRole="button"
          accessibilityLabel={`${t(lang, 'grouptrack.group_delete')} ${name}`}
          style={s.delete}
          onPress={remove}
        >
          <Text style={s.cross}>✕</Text>
        </Press>
      )}
    </View>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 44, marginTop: 8 },
    heading: { ...textStyle.label, letterSpacing: 2, color: color.dim },
    clear: { ...textStyle.label, letterSpacing: 1, color: color.dangerInk },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: 56,
      borderTopWidth: 1,
      borderTopColor: color.borderSoft,
    },
    texts: { flex: 1, minWidth: 0 },
    name: { ...textStyle.item, color: color.fg },
    details: { marginTop: 2, ...textStyle.label, color: color.dim },
    delete: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
    cross: { ...textStyle.input, color: color.dangerInk },
  };
});
