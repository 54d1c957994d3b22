import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { type ReactNode, useCallback, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSession } from '#/account/session';
import { logError } from '#/core/diagnostics/log';
import { t } from '#/i18n/t';
import { showAlert } from '#/platform/view/alert';
import { BackButton } from '#/ui/controls/BackButton';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { FormScroll } from '#/ui/page/FormScroll';
import { alpha, themed, tokens } from '#/ui/theme';

export { fmtDate } from '#/i18n/dates';

interface HeadProps {
  title: string;
  subtitle?: string;
  /** Stands at the right end. */
  action?: ReactNode;
}

export function ScreenHead({ title, subtitle, action }: HeadProps) {
  const navigation = useNavigation();
  return (
    <View style={s.head}>
      <BackButton onPress={() => navigation.goBack()} />
      <View style={s.titles}>
        <Text accessibilityRole="header" numberOfLines={1} style={s.title}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} style={s.subtitle}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {action}
    </View>
  );
}

export function LogScaffold({ title, children }: { title: string; children: ReactNode }) {
  const insets = useSafeAreaInsets();
  return (
    <FormScroll contentContainerStyle={[s.page, { paddingTop: insets.top + 14, paddingBottom: insets.bottom + 44 }]}>
      <ScreenHead title={title} />
      {children}
    </FormScroll>
  );
}

/** Runs one job at a time: what is asked for while one runs is ignored, even before the screen has drawn again. */
export function useOneAtATime(): [busy: boolean, run: (job: () => unknown) => Promise<void>] {
  const running = useRef(false);
  const [busy, setBusy] = useState(false);
  const run = useCallback(async (job: () => unknown) => {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    try {
      await job();
    } finally {
      running.current = false;
      setBusy(false);
    }
  }, []);
  return [busy, run];
}

/** For presses that change stored data. A failure is logged under `type`, and the user is told. */
export function useWriting(type: string): [busy: boolean, write: (job: () => unknown) => Promise<void>] {
  const { lang } = useSession();
  const [busy, run] = useOneAtATime();
  const write = (job: () => unknown) =>
    run(job).catch((error) => {
      logError(type, error);
      showAlert(t(lang, 'common.crash_title'), undefined, [{ text: t(lang, 'common.ok') }]);
    });
  return [busy, write];
}

/**
 * Loads on every return to the screen; data that can't be loaded again stay as they were. Pass the same `load` as long
 * as its inputs are the same (`useCallback`).
 */
export function useReloadable<Data>(load: () => Promise<Data>, initial: Data) {
  const [data, setData] = useState(initial);
  const [loading, setLoading] = useState(true);
  const [failed, setFailed] = useState(false);
  const asked = useRef(0);
  const shown = useRef(0);

  const reload = useCallback(async () => {
    asked.current += 1;
    const turn = asked.current;
    setLoading(true);
    let error = false;
    try {
      const loaded = await load();
      // Of two loads the one asked for later knows more, whichever ends first.
      if (turn > shown.current) setData(loaded);
      shown.current = Math.max(turn, shown.current);
    } catch {
      error = true;
    }
    if (turn !== asked.current) return;
    setFailed(error);
    setLoading(false);
  }, [load]);

  useFocusEffect(
    useCallback(() => {
      void reload();
    }, [reload]),
  );
  return { data, setData, loading, failed, reload };
}

/** Opens and closes the form of a new entry. */
export function AddToggle({ open, onPress, label }: { open: boolean; onPress: () => void; label: string }) {
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-expanded={open}
      style={[s.toggle, open && s.toggleOpen]}
      onPress={onPress}
    >
      <Text style={[s.toggleSign, open && s.toggleTextOpen]}>{open ? '–' : '+'}</Text>
      <Text style={[s.toggleLabel, open && s.toggleTextOpen]}>{label}</Text>
    </Press>
  );
}

interface SaveProps {
  /** While its promise is open, further presses do nothing; a rejection is told to the user. */
  onPress: () => unknown;
  label: string;
  disabled?: boolean;
}

export function SaveButton({ onPress, label, disabled = false }: SaveProps) {
  const [busy, write] = useWriting('equipment.log.save');
  const off = disabled || busy;
  return (
    <Press accessibilityRole="button" disabled={off} style={[s.save, off && s.saveOff]} onPress={() => write(onPress)}>
      <Text style={s.saveLabel}>{label}</Text>
    </Press>
  );
}

interface EntryProps {
  children: ReactNode;
  right?: ReactNode;
  /** As `onPress` of the save button. */
  onDelete: () => unknown;
}

export function EntryCard({ children, right, onDelete }: EntryProps) {
  const { lang } = useSession();
  const [armed, setArmed] = useState(false);
  const [busy, write] = useWriting('equipment.log.delete');
  return (
    <View style={s.entry}>
      <View style={s.entryContent}>{children}</View>
      <View style={s.entryEnd}>
        {right}
        {armed ? (
          <View style={s.confirm}>
            <Press
              reach={8}
              accessibilityRole="button"
              accessibilityLabel={t(lang, 'common.cancel')}
              onPress={() => setArmed(false)}
            >
              <Text style={s.cross}>✕</Text>
            </Press>
            <Press
              reach={6}
              accessibilityRole="button"
              disabled={busy}
              style={[s.delete, busy && s.saveOff]}
              onPress={() => write(onDelete)}
            >
              <Text style={s.deleteLabel}>{t(lang, 'equipment.del')}</Text>
            </Press>
          </View>
        ) : (
          <Press reach={10} accessibilityRole="button" style={s.arm} onPress={() => setArmed(true)}>
            <Text style={s.armLabel}>{t(lang, 'equipment.del')}</Text>
          </Press>
        )}
      </View>
    </View>
  );
}

export function LogState({ loading, empty, emptyText }: { loading: boolean; empty: boolean; emptyText: string }) {
  const { lang } = useSession();
  if (loading) return <OpsLoader size={48} label={t(lang, 'common.loading')} style={s.loader} />;
  return empty ? <Text style={s.empty}>{emptyText}</Text> : null;
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    head: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 16 },
    titles: { flex: 1, minWidth: 0 },
    title: { fontFamily: font.display, fontSize: 20, letterSpacing: 1, color: color.fg },
    subtitle: { marginTop: 2, fontFamily: font.mono, fontSize: 10, letterSpacing: 2, color: color.dim },
    page: { paddingHorizontal: 18 },

    toggle: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      marginBottom: 14,
      paddingHorizontal: 14,
      paddingVertical: 13,
      backgroundColor: alpha(color.green, 0.06),
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.sm,
    },
    toggleOpen: { backgroundColor: color.panel2, borderColor: color.faint },
    toggleSign: { width: 12, textAlign: 'center', fontFamily: font.mono, fontSize: 17, color: color.green },
    toggleLabel: { flex: 1, fontFamily: font.display, fontSize: 14, letterSpacing: 1, color: color.green },
    toggleTextOpen: { color: color.dim },

    save: {
      alignItems: 'center',
      marginTop: 4,
      paddingVertical: 14,
      backgroundColor: color.green,
      borderRadius: radius.sm,
    },
    saveOff: { opacity: 0.45 },
    saveLabel: { fontFamily: font.display, fontSize: 16, fontWeight: '700', letterSpacing: 2, color: color.onGreen },

    entry: {
      flexDirection: 'row',
      gap: 12,
      marginBottom: 10,
      padding: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    entryContent: { flex: 1, minWidth: 0 },
    entryEnd: { alignItems: 'flex-end', justifyContent: 'space-between', gap: 10 },
    confirm: { flexDirection: 'row', alignItems: 'center', gap: 14 },
    cross: { fontFamily: font.mono, fontSize: 15, color: color.dim },
    arm: { paddingVertical: 5 },
    armLabel: { fontFamily: font.mono, fontSize: 11, letterSpacing: 1, color: color.faint },
    delete: {
      paddingHorizontal: 9,
      paddingVertical: 4,
      backgroundColor: alpha(color.danger, 0.1),
      borderWidth: 1,
      borderColor: color.danger,
      borderRadius: radius.xs,
    },
    deleteLabel: { fontFamily: font.mono, fontSize: 11, letterSpacing: 1, color: color.dangerInk },

    loader: { alignSelf: 'center', marginVertical: 24 },
    empty: {
      marginVertical: 24,
      textAlign: 'center',
      fontFamily: font.body,
      fontSize: 13,
      lineHeight: 19,
      color: color.dim,
    },
  };
});
