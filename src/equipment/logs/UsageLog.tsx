import type { StackScreenProps } from '@react-navigation/stack';
import { Text, View } from 'react-native';
import { conf } from '#/core/conf';
import type { StackParams } from '#/core/navigation/routes';
import {
  addUsage,
  deleteUsage,
  listUsage,
  roundsSinceLastMaintenance,
  type UsageEntry,
} from '#/equipment/registry/logs';
import { useLang } from '#/i18n/current';
import { fmtDate } from '#/i18n/dates';
import { fill } from '#/i18n/fill';
import { wholeNum } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { AuthField } from '#/ui/fields/AuthField';
import { useTexts } from '#/ui/fields/form';
import { NumField } from '#/ui/fields/NumField';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { LogList, NewEntry, useOfReplica } from './LogList';

export function UsageLog({ route }: StackScreenProps<StackParams, 'UsageLog'>) {
  const lang = useLang();
  const { id } = route.params;
  const log = useOfReplica<UsageEntry[]>(listUsage, id, []);
  const rounds = useOfReplica(roundsSinceLastMaintenance, id, 0);
  const reload = () => Promise.all([log.reload(), rounds.reload()]);
  return (
    <LogList
      title={t(lang, 'equipment.hist_usage')}
      emptyText={t(lang, 'equipment.empty_usage')}
      log={{ ...log, reload }}
      remove={deleteUsage}
      describe={({ gameName, roundsEst, usedAt }) => ({
        title: gameName || t(lang, 'equipment.game_untitled'),
        about: fmtDate(usedAt) + (roundsEst === null ? '' : ` · ${roundsEst} ${t(lang, 'equipment.rounds_short')}`),
      })}
    >
      {rounds.data > 0 && <Reminder rounds={rounds.data} />}
      <NewUsage id={id} onSaved={reload} />
    </LogList>
  );
}

function Reminder({ rounds }: { rounds: number }) {
  const lang = useLang();
  const due = rounds >= conf.equipment.maintenanceRoundsInterval;
  return (
    <View style={[s.reminder, due && s.dueBox]}>
      <View style={[s.square, due && s.dueSquare]} />
      <Text style={[s.reminderText, due && s.dueText]}>
        {fill(t(lang, due ? 'equipment.maint_due' : 'equipment.rounds_since'), { n: rounds })}
      </Text>
    </View>
  );
}

function NewUsage({ id, onSaved }: { id: string; onSaved: () => void }) {
  const lang = useLang();
  const { texts, setTexts, field } = useTexts({ game: '', rounds: '' });
  const gameName = texts.game.trim() || null;
  const roundsEst = wholeNum(texts.rounds);
  const valid = gameName === null ? roundsEst > 0 : !(roundsEst < 0);
  const save = async () => {
    await addUsage(id, { gameName, roundsEst });
    setTexts({ game: '', rounds: '' });
    onSaved();
  };
  return (
    <NewEntry label={t(lang, 'equipment.add_usage')} valid={valid} save={save}>
      <AuthField label={t(lang, 'equipment.game')} autoCapitalize="words" {...field('game')} />
      <NumField whole label={t(lang, 'equipment.rounds_est')} {...field('rounds')} />
    </NewEntry>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    reminder: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      marginBottom: 14,
      padding: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    dueBox: { borderColor: color.amber },
    square: { width: 7, height: 7, backgroundColor: color.green },
    dueSquare: { backgroundColor: color.amber },
    reminderText: { flex: 1, ...textStyle.label, lineHeight: 16, color: color.dim },
    dueText: { color: color.amber },
  };
});
