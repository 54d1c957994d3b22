import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { navigationRef } from '#/core/navigation/routes';
import { BackButton } from '#/ui/controls/BackButton';
import { Press } from '#/ui/controls/Press';
import { themed, tokens } from '#/ui/theme';
import { FormScroll } from './FormScroll';

export { GHAwareScrollView } from '#/platform/view/keyboardAware';

type Help = (() => void) | null | undefined;

const HelpContext = createContext<(help: Help) => void>(() => {});

/** Puts a "?" in the head of the enclosing `ToolScaffold`. Pass the same function on every render. */
export function useToolHelp(help: Help) {
  const register = useContext(HelpContext);
  useEffect(() => {
    register(help);
    return () => register(null);
  }, [register, help]);
}

interface Props {
  title: string;
  /** False for a tool that scrolls by itself. */
  scroll?: boolean;
  children: ReactNode;
}

export function ToolScaffold({ title, scroll = true, children }: Props) {
  const insets = useSafeAreaInsets();
  const [help, setHelp] = useState<{ open: Help }>({ open: null });
  const [register] = useState(() => (open: Help) => setHelp({ open }));

  const head = (
    <View style={s.head}>
      <BackButton onPress={() => navigationRef.goBack()} />
      <Text accessibilityRole="header" numberOfLines={1} style={s.title}>
        {title}
      </Text>
      {help.open && (
        <Press reach={12} accessibilityRole="button" accessibilityLabel="Help" style={s.help} onPress={help.open}>
          <Text style={s.helpMark}>?</Text>
        </Press>
      )}
    </View>
  );
  const body = <HelpContext.Provider value={register}>{children}</HelpContext.Provider>;
  const paddingTop = insets.top + 14;

  if (!scroll) {
    return (
      <View style={[s.frame, { paddingTop }]}>
        <View style={s.inset}>{head}</View>
        <View style={s.fill}>{body}</View>
      </View>
    );
  }
  return (
    <FormScroll contentContainerStyle={[s.inset, { paddingTop, paddingBottom: Math.max(insets.bottom, 48) + 16 }]}>
      {head}
      {body}
    </FormScroll>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    frame: { flex: 1, backgroundColor: color.bg },
    inset: { paddingHorizontal: 18 },
    fill: { flex: 1 },
    head: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 16 },
    title: { flex: 1, fontFamily: font.display, fontSize: 20, letterSpacing: 1, color: color.fg },
    help: {
      width: 26,
      height: 26,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.sm,
      borderWidth: 1,
      borderColor: color.faint,
    },
    helpMark: { fontFamily: font.mono, fontSize: 14, color: color.green },
  };
});
