import {
  createContext,
  Fragment,
  type ReactNode,
  type RefObject,
  useCallback,
  useContext,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { Pressable, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { Option } from './options';

interface Hung {
  list: ReactNode;
  bottom: number;
}

interface Host {
  frame: RefObject<View | null>;
  hang: (id: string, hung: Hung | null) => void;
}

const HostContext = createContext<Host | null>(null);

/**
 * Draws the option lists of the fields inside it over all of its content. A list drawn inside its field would vanish
 * under whatever follows the row or card that the field stands in.
 */
export function OptionListHost({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const frame = useRef<View>(null);
  const [hung, setHung] = useState<Record<string, Hung>>({});

  const hang = useCallback((id: string, next: Hung | null) => {
    setHung(({ [id]: _, ...others }) => (next ? { ...others, [id]: next } : others));
  }, []);
  const host = useMemo(() => ({ frame, hang }), [hang]);

  // A list that hangs out at the bottom couldn't be scrolled to.
  const minHeight = Math.max(0, ...Object.values(hung).map(({ bottom }) => bottom));

  return (
    <View ref={frame} style={[style, minHeight > 0 && { minHeight }]}>
      <HostContext.Provider value={host}>{children}</HostContext.Provider>
      {Object.entries(hung).map(([id, { list }]) => (
        <Fragment key={id}>{list}</Fragment>
      ))}
    </View>
  );
}

interface Props {
  /** The box that the list hangs under. */
  field: RefObject<View | null>;
  label: string;
  options: Option[];
  value: string;
  onPick: (value: string) => void;
}

interface Place {
  left: number;
  top: number;
  width: number;
}

export function OptionList({ field, label, options, value, onPick }: Props) {
  const id = useId();
  const host = useContext(HostContext);
  const [place, setPlace] = useState<Place>();
  const [height, setHeight] = useState(0);

  const list = (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={label}
      style={[s.list, place ?? s.under]}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      {options.map((option, index) => {
        const marked = option.value === value;
        return (
          <Pressable
            key={option.value}
            accessibilityRole="radio"
            aria-checked={marked}
            style={[s.option, index > 0 && s.divided, marked && s.marked]}
            onPress={() => onPick(option.value)}
          >
            <Text numberOfLines={1} style={[s.text, marked && s.markedText]}>
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );

  // After every render, for the field may have moved.
  useLayoutEffect(() => {
    if (!host?.frame.current) return;
    field.current?.measureLayout(host.frame.current, (left, fieldTop, width, fieldHeight) => {
      const top = fieldTop + fieldHeight;
      setPlace((last) =>
        last?.left === left && last.top === top && last.width === width ? last : { left, top, width },
      );
    });
    if (place) host.hang(id, { list, bottom: place.top + height });
  });
  useLayoutEffect(() => () => host?.hang(id, null), [host, id]);

  return host ? null : list;
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    list: {
      position: 'absolute',
      zIndex: 1,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.sm,
      overflow: 'hidden',
    },
    under: { top: '100%', left: 0, right: 0 },
    option: { paddingHorizontal: 13, paddingVertical: 11 },
    divided: { borderTopWidth: 1, borderTopColor: color.borderSoft },
    marked: { backgroundColor: color.panel2 },
    text: { ...textStyle.value, color: color.dim },
    markedText: { color: color.green },
  };
});
