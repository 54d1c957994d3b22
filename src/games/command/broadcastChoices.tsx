import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { RosterEntry } from './commandApi';
import { type Draft, togglePick } from './draft';

interface ChoiceProps {
  draft: Draft;
  edit: (fields: Partial<Draft>) => void;
}

const AUDIENCES = ['all', 'select'] as const;

export function AudienceChoice({ draft, edit, roster }: ChoiceProps & { roster: readonly RosterEntry[] }) {
  const lang = useLang();
  return (
    <>
      <View accessibilityRole="radiogroup" style={s.sideBySide}>
        {AUDIENCES.map((audience) => (
          <Pill
            key={audience}
            active={draft.audience === audience}
            label={t(lang, `messaging.aud_${audience}`)}
            onPress={() => edit({ audience })}
          />
        ))}
      </View>
      {draft.audience === 'select' && (
        <View style={s.picks}>
          {roster.length === 0 && <Text style={s.note}>{t(lang, 'messaging.empty_roster')}</Text>}
          {roster.map((entry) => (
            <PickRow
              key={entry.user_id}
              entry={entry}
              picked={draft.picks.includes(entry.user_id)}
              onPress={() => edit({ picks: togglePick(draft.picks, entry.user_id) })}
            />
          ))}
        </View>
      )}
    </>
  );
}

function Pill({ active, label, onPress }: { active: boolean; label: string; onPress: () => void }) {
  return (
    <Press
      accessibilityRole="radio"
      aria-checked={active}
      style={[s.box, s.tile, active && s.filled]}
      onPress={onPress}
    >
      <Text style={[s.label, active && s.onFilled]}>{label}</Text>
    </Press>
  );
}

function PickRow({ entry, picked, onPress }: { entry: RosterEntry; picked: boolean; onPress: () => void }) {
  return (
    <Press
      accessibilityRole="checkbox"
      aria-checked={picked}
      style={[s.box, s.pick, picked && s.lit]}
      onPress={onPress}
    >
      <View style={[s.check, picked && s.filled]}>{picked && <Text style={[s.label, s.onFilled]}>✓</Text>}</View>
      <Text numberOfLines={1} style={s.callsign}>
        {entry.callsign ?? entry.name}
      </Text>
      <Text style={s.note}>{entry.role}</Text>
    </Press>
  );
}

export function ChannelChoice({ draft: { email }, edit }: ChoiceProps) {
  const lang = useLang();
  return (
    <View style={s.sideBySide}>
      <View style={[s.box, s.tile, s.lit]}>
        <Text style={[s.label, s.green]}>{t(lang, 'messaging.ch_push')}</Text>
        <Text style={s.note}>{t(lang, 'messaging.ch_push_note')}</Text>
      </View>
      <Press
        accessibilityRole="switch"
        aria-checked={email}
        style={[s.box, s.tile, email && s.lit]}
        onPress={() => edit({ email: !email })}
      >
        <Text style={[s.label, email && s.green]}>{t(lang, 'messaging.ch_email')}</Text>
        <View style={[s.dot, email && s.filled]} />
      </Press>
      <View style={[s.box, s.tile, s.faded]}>
        <Text style={s.label}>{t(lang, 'messaging.ch_whatsapp')}</Text>
        <Text style={s.note}>{t(lang, 'messaging.soon')}</Text>
      </View>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    sideBySide: { flexDirection: 'row', gap: 8 },
    box: {
      minHeight: 44,
      alignItems: 'center',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    tile: { flex: 1, justifyContent: 'center', gap: 4, paddingHorizontal: 4, paddingVertical: 10 },
    lit: { borderColor: color.green },
    filled: { backgroundColor: color.green, borderColor: color.green },
    faded: { opacity: 0.5 },
    label: { textAlign: 'center', ...textStyle.data, color: color.dim },
    green: { color: color.green },
    onFilled: { fontWeight: '700', color: color.onGreen },
    note: { ...textStyle.label, color: color.dim },
    dot: { width: 9, height: 9, marginVertical: 2, borderWidth: 1, borderColor: color.dim, borderRadius: radius.pill },
    picks: { marginTop: 12, gap: 6 },
    pick: { flexDirection: 'row', gap: 10, paddingHorizontal: 12 },
    check: {
      width: 20,
      height: 20,
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.xs,
    },
    callsign: { flex: 1, ...textStyle.item, color: color.fg },
  };
});
