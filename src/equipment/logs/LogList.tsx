import { memo, type ReactNode, useCallback, useState } from 'react';
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { LogState } from '#/ui/page/LogScaffold';
import { ListPage } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { AddToggle, EntryCard, SaveButton } from './logKit';

/** What `load` gives for a replica. Pass the same `load` on every render. */
export const useOfReplica = <Data,>(load: (id: string) => Promise<Data>, id: string, initial: Data) =>
  useReloadable(
    useCallback(() => load(id), [load, id]),
    initial,
  );

interface EntryTexts {
  title: ReactNode;
  about: ReactNode;
  notes?: string | null;
  right?: ReactNode;
}

interface Props<Entry> {
  title: string;
  emptyText: string;
  log: { data: Entry[]; loading: boolean; failed: boolean; reload: () => Promise<unknown> };
  describe: (entry: Entry) => EntryTexts;
  remove: (id: string) => Promise<unknown>;
  /** Stands above the entries. */
  children?: ReactNode;
}

/** The screen of a log. Years of entries scroll as smoothly as ten: only those in sight are drawn. */
export function LogList<Entry extends { id: string }>({
  title,
  emptyText,
  log: { data: entries, loading, failed, reload },
  children,
  ...row
}: Props<Entry>) {
  const lang = useLang();
  return (
    <ListPage
      title={title}
      data={entries}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <Row entry={item} reload={reload} {...row} />}
    >
      {children}
      <SectionHeader label={title} />
      <View style={entries.length > 0 && s.over}>
        {/* Years of entries that can't be read are not gone. */}
        <LogState
          loading={loading}
          empty={!entries.length}
          emptyText={failed ? t(lang, 'common.crash_title') : emptyText}
        />
      </View>
    </ListPage>
  );
}

type RowProps<Entry> = Pick<Props<Entry>, 'describe' | 'remove'> & { entry: Entry; reload: () => Promise<unknown> };

/** The list draws itself anew whenever rows come into sight; those already there don't. */
const Row = memo(RowContent) as typeof RowContent;

function RowContent<Entry extends { id: string }>({ entry, describe, remove, reload }: RowProps<Entry>) {
  const { title, about, notes, right } = describe(entry);
  const removeAndReload = async () => {
    await remove(entry.id);
    await reload();
  };
  return (
    <EntryCard right={right} onDelete={removeAndReload}>
      <Text style={s.title}>{title}</Text>
      <Text style={s.about}>{about}</Text>
      {notes ? <Text style={s.notes}>{notes}</Text> : null}
    </EntryCard>
  );
}

interface NewEntryProps {
  label: string;
  valid?: boolean;
  /** Writes the entry and empties the fields. */
  save: () => Promise<unknown>;
  /** The fields. */
  children: ReactNode;
}

export function NewEntry({ label, valid = true, save, children }: NewEntryProps) {
  const lang = useLang();
  const [open, setOpen] = useState(false);
  const saveAndClose = async () => {
    await save();
    setOpen(false);
  };
  return (
    <>
      <AddToggle open={open} onPress={() => setOpen(!open)} label={label} />
      {/* Closed, it stays mounted: opened again during a save, it still holds off the next. */}
      <View style={open ? s.form : s.closed}>
        {children}
        <SaveButton label={t(lang, 'equipment.save')} disabled={!valid} onPress={saveAndClose} />
      </View>
    </>
  );
}

/** The unit of a figure in an entry's title. */
export const entryStyle = themed(() => ({
  unit: { ...textStyle.detail, letterSpacing: 0, color: tokens.color.dim },
}));

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    // Shown over the entries, the loader doesn't push them down and up again.
    over: { height: 0 },
    closed: { display: 'none' },
    form: {
      marginBottom: 14,
      padding: 14,
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    title: { fontFamily: font.display, fontSize: 17, letterSpacing: 0.5, color: color.fg },
    about: { marginTop: 4, ...textStyle.label, lineHeight: 16, color: color.dim },
    notes: { marginTop: 6, ...textStyle.note, lineHeight: 18, color: color.fg },
  };
});
