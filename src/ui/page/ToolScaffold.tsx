import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { Text } from 'react-native';
import { useLang } from '#/i18n/current';
import { EXTRA_WORDS } from '#/i18n/extraWords';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Page } from './Page';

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
  const lang = useLang();
  const [help, setHelp] = useState<{ open: Help }>({ open: null });
  const [register] = useState(() => (open: Help) => setHelp({ open }));

  const helpButton = help.open && (
    <Press
      reach={12}
      accessibilityRole="button"
      accessibilityLabel={EXTRA_WORDS[lang].help}
      style={s.help}
      onPress={help.open}
    >
      <Text style={s.helpMark}>?</Text>
    </Press>
  );
  return (
    <Page layout={scroll ? 'tool' : 'fill'} title={title} action={helpButton}>
      <HelpContext.Provider value={register}>{children}</HelpContext.Provider>
    </Page>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    help: {
      width: 26,
      height: 26,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.sm,
      borderWidth: 1,
      borderColor: color.faint,
    },
    helpMark: { ...textStyle.value, color: color.green },
  };
});
