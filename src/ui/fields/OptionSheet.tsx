import { useMemo, useState } from 'react';
import { FlatList, Pressable, Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Press } from '#/ui/controls/Press';
import { Dialog } from '#/ui/dialogs/Dialog';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { fieldStyle } from './fieldStyle';
import { type Option, searchOptions } from './options';

interface Props {
  visible: boolean;
  label: string;
  value: string;
  options: Option[];
  onPick: (value: string) => void;
  onClose: () => void;
  searchable?: boolean;
}

/** A long list of choices that slides up from the bottom. Closed without a choice, it keeps its search text. */
export function OptionSheet({ visible, label, value, options, onPick, onClose, searchable = true }: Props) {
  const lang = useLang();
  const insets = useSafeAreaInsets();
  const [search, setSearch] = useState('');
  const found = useMemo(() => searchOptions(options, search), [options, search]);
  return (
    <Dialog
      form="sheet"
      visible={visible}
      label={label}
      onClose={onClose}
      avoidsKeyboard
      style={{ paddingTop: insets.top + 12, paddingBottom: insets.bottom + 12 }}
    >
      <View style={s.head}>
        <FitText numberOfLines={2} accessibilityRole="header" style={s.title}>
          {label}
        </FitText>
        <Press reach={12} accessibilityRole="button" onPress={onClose}>
          <Text style={s.close}>{t(lang, 'forms.close')}</Text>
        </Press>
      </View>
      {searchable && (
        <TextInput
          accessibilityLabel={t(lang, 'forms.search')}
          value={search}
          onChangeText={setSearch}
          placeholder={t(lang, 'forms.search')}
          placeholderTextColor={tokens.color.faint}
          autoCapitalize="none"
          autoCorrect={false}
          style={fieldStyle.control}
        />
      )}
      <FlatList
        accessibilityRole="radiogroup"
        data={found}
        keyExtractor={(option) => option.value}
        initialNumToRender={20}
        keyboardShouldPersistTaps="handled"
        style={s.list}
        ListEmptyComponent={<Text style={s.empty}>{t(lang, 'forms.no_results')}</Text>}
        renderItem={({ item }) => {
          const marked = item.value === value;
          return (
            <Pressable
              accessibilityRole="radio"
              aria-checked={marked}
              style={[s.option, marked && s.marked]}
              onPress={() => {
                onPick(item.value);
                setSearch('');
              }}
            >
              <Text numberOfLines={2} style={[s.optionLabel, marked && s.markedLabel]}>
                {item.label}
              </Text>
              {item.hint ? <Text style={s.hint}>{item.hint}</Text> : null}
            </Pressable>
          );
        }}
      />
    </Dialog>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    head: { flexDirection: 'row', alignItems: 'center', marginBottom: 12 },
    title: { flex: 1, marginRight: 12, ...textStyle.heading, color: color.fg },
    close: { ...textStyle.data, color: color.green },
    list: { marginTop: 10 },
    empty: { paddingVertical: 24, textAlign: 'center', ...textStyle.data, color: color.dim },
    option: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 12,
      paddingHorizontal: 10,
      paddingVertical: 13,
      borderBottomWidth: 1,
      borderBottomColor: color.borderSoft,
    },
    marked: { backgroundColor: color.panel, borderRadius: radius.xs },
    optionLabel: { flexShrink: 1, ...textStyle.value, color: color.fg },
    markedLabel: { color: color.green },
    hint: { ...textStyle.detail, color: color.dim },
  };
});
