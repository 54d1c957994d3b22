import type { StackScreenProps } from '@react-navigation/stack';
import { Text } from 'react-native';
import type { StackParams } from '#/core/navigation/routes';
import { addMaintenance, deleteMaintenance, listMaintenance, type MaintenanceEvent } from '#/equipment/registry/logs';
import { useLang } from '#/i18n/current';
import { fmtDate } from '#/i18n/dates';
import { num } from '#/i18n/numbers';
import { type TextKey, t } from '#/i18n/t';
import { Chips } from '#/ui/controls/choices';
import { AuthField } from '#/ui/fields/AuthField';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { useTexts } from '#/ui/fields/form';
import { NumField } from '#/ui/fields/NumField';
import { LogList, NewEntry, useOfReplica } from './LogList';

const MAINTENANCE_TYPES = ['clean', 'regrease', 'swap', 'repair', 'tune'];
const NO_PART = '';
const MAINTENANCE_PARTS = [
  NO_PART,
  'spring',
  'motor',
  'hop_bucking',
  'nozzle',
  'cylinder',
  'inner_barrel',
  'gears',
  'piston',
];

const typeText = (lang: string, type: string) => t(lang, `equipment.maint_${type}` as TextKey);
const partText = (lang: string, part: string) => t(lang, `equipment.part_${part || 'none'}` as TextKey);

export function MaintenanceLog({ route }: StackScreenProps<StackParams, 'MaintenanceLog'>) {
  const lang = useLang();
  const { id } = route.params;
  const log = useOfReplica<MaintenanceEvent[]>(listMaintenance, id, []);
  return (
    <LogList
      title={t(lang, 'equipment.hist_maintenance')}
      emptyText={t(lang, 'equipment.empty_maintenance')}
      log={log}
      remove={deleteMaintenance}
      describe={({ type, part, cost, notes, performedAt }) => ({
        title: typeText(lang, type) + (part ? ` · ${partText(lang, part)}` : ''),
        about: fmtDate(performedAt) + (cost === null ? '' : ` · ${cost}`),
        notes,
      })}
    >
      <NewEvent id={id} onSaved={log.reload} />
    </LogList>
  );
}

function NewEvent({ id, onSaved }: { id: string; onSaved: () => void }) {
  const lang = useLang();
  const { texts, setTexts, field } = useTexts({ type: 'clean', part: NO_PART, cost: '', notes: '' });
  const save = async () => {
    await addMaintenance(id, {
      type: texts.type,
      part: texts.part || null,
      cost: num(texts.cost),
      notes: texts.notes.trim() || null,
    });
    setTexts({ part: NO_PART, cost: '', notes: '' });
    onSaved();
  };
  return (
    <NewEntry label={t(lang, 'equipment.add_maintenance')} save={save}>
      <Text style={fieldStyle.label}>{t(lang, 'equipment.maint_type')}</Text>
      <Chips options={MAINTENANCE_TYPES.map((value) => ({ value, label: typeText(lang, value) }))} {...field('type')} />
      <Text style={fieldStyle.label}>{t(lang, 'equipment.part')}</Text>
      <Chips options={MAINTENANCE_PARTS.map((value) => ({ value, label: partText(lang, value) }))} {...field('part')} />
      <NumField label={t(lang, 'equipment.cost')} {...field('cost')} />
      <AuthField label={t(lang, 'equipment.notes')} autoCapitalize="sentences" {...field('notes')} />
    </NewEntry>
  );
}
