import { Text, View } from 'react-native';
import { haversineM } from '#/core/geo';
import { RosterDrawer } from '#/grouptrack/map/RosterDrawer';
import type { MemberMarker } from '#/grouptrack/session/snapshot';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { ageText, rangeText } from './texts';

interface Actions {
  onPick: (member: MemberMarker) => void;
  /** Only the owner removes. */
  onKick?: (member: MemberMarker) => void;
}

interface Props extends Actions {
  visible: boolean;
  self: MemberMarker | null;
  members: MemberMarker[];
  onClose: () => void;
}

export function Roster({ visible, self, members, onPick, onKick, onClose }: Props) {
  const lang = useLang();
  const headcount = <Text style={s.detail}>{members.length + (self ? 1 : 0)}</Text>;
  return (
    <RosterDrawer visible={visible} action={headcount} onClose={onClose}>
      {self && <RosterRow member={self} onPick={onPick} />}
      {members.map((member) => (
        <RosterRow key={member.id} member={member} from={self} onPick={onPick} onKick={onKick} />
      ))}
      {members.length === 0 && <Text style={s.waiting}>{t(lang, 'grouptrack.waiting')}</Text>}
    </RosterDrawer>
  );
}

function dotColor({ stale, isSelf, role }: MemberMarker): string {
  const { color } = tokens;
  if (stale) return color.dim;
  if (isSelf) return color.ink;
  return role === 'owner' ? color.amber : color.green;
}

function RosterRow({ member, from, onPick, onKick }: Actions & { member: MemberMarker; from?: MemberMarker | null }) {
  const lang = useLang();
  const star = member.role === 'owner' ? '★ ' : '';
  const you = member.isSelf ? ` · ${t(lang, 'grouptrack.you')}` : '';
  const range = from ? ` · ${rangeText(haversineM(from, member))}` : '';
  const kick = t(lang, 'grouptrack.kick');
  return (
    <View style={s.row}>
      <Press accessibilityRole="button" style={s.member} onPress={() => onPick(member)}>
        <View style={[s.dot, { backgroundColor: dotColor(member) }]} />
        <View style={s.texts}>
          <Text numberOfLines={2} style={s.name}>{`${star}${member.alias || '—'}${you}`}</Text>
          <Text style={s.detail}>{ageText(member.ageSec, lang) + range}</Text>
        </View>
      </Press>
      {/* Below the name: beside it, half a screen would leave room for neither. */}
      {onKick && (
        <Press
          accessibilityRole="button"
          accessibilityLabel={`${kick} ${member.alias}`}
          style={s.kick}
          onPress={() => onKick(member)}
        >
          <Text style={s.kickLabel}>{kick}</Text>
        </Press>
      )}
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    row: { borderTopWidth: 1, borderTopColor: color.borderSoft },
    member: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 56, paddingVertical: 10 },
    dot: { width: 10, height: 10 },
    texts: { flex: 1, minWidth: 0 },
    name: { ...textStyle.value, color: color.fg },
    detail: { marginTop: 2, ...textStyle.label, color: color.dim },
    kick: {
      alignSelf: 'flex-start',
      marginLeft: 20,
      marginBottom: 10,
      paddingVertical: 6,
      paddingHorizontal: 10,
      borderWidth: 1,
      borderColor: color.danger,
      borderRadius: radius.xs,
    },
    kickLabel: { ...textStyle.caption, letterSpacing: 1, color: color.dangerInk },
    waiting: { marginTop: 12, ...textStyle.hint, color: color.dim },
  };
});
