import type { ReactNode } from 'react';
import { FlatList, type FlatListProps, type ScrollViewProps, View } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { KeyboardAwareScrollView } from '#/platform/view/keyboardAware';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { themed, tokens } from '#/ui/theme';
import { FormScroll } from './FormScroll';
import { type HeadProps, ScreenHead } from './ScreenHead';

/**
 * - `pinned`: the head stays in place while the rest scrolls.
 * - `fill`: the head stays, and the content has all the rest, edge to edge. It scrolls by itself or not at all.
 * - `form`: all scrolls as one, and the focused input stays above the keyboard.
 * - `tool`: a form that ends higher above the edge.
 * - `step`: a narrower form, one step of several.
 */
type Layout = 'pinned' | 'fill' | 'form' | 'tool' | 'step';

function useMargins(layout: Layout) {
  const { top, bottom } = useSafeAreaInsets();
  const margins = { paddingTop: top + 14, paddingHorizontal: 18, paddingBottom: bottom + 44 };
  if (layout === 'tool') return { ...margins, paddingBottom: Math.max(bottom, 48) + 16 };
  if (layout === 'step') return { ...margins, paddingHorizontal: 22, paddingBottom: bottom + 32 };
  return margins;
}

interface Props extends HeadProps {
  layout?: Layout;
  /** Shows a loader in place of the content. */
  loading?: boolean;
  children: ReactNode;
}

/** The frame of a screen of the stack: clear of the system's bars, under a head with the way back. */
export function Page({ layout = 'pinned', loading = false, children, ...headProps }: Props) {
  const lang = useLang();
  const margins = useMargins(layout);
  const head = <ScreenHead {...headProps} roomy={layout === 'step'} />;
  const content = loading ? <OpsLoader size={56} label={t(lang, 'common.loading')} style={s.loader} /> : children;

  if (layout !== 'pinned' && layout !== 'fill') {
    return (
      <FormScroll contentContainerStyle={margins}>
        {head}
        {content}
      </FormScroll>
    );
  }
  const { paddingTop, paddingHorizontal, paddingBottom } = margins;
  return (
    <View style={[s.ground, s.fill, { paddingTop }]}>
      <View style={{ paddingHorizontal }}>{head}</View>
      {layout === 'fill' ? (
        <View style={s.fill}>{content}</View>
      ) : (
        <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={{ paddingHorizontal, paddingBottom }}>
          {content}
        </ScrollView>
      )}
    </View>
  );
}

interface ListProps<Item> extends HeadProps, Pick<FlatListProps<Item>, 'data' | 'keyExtractor' | 'renderItem'> {
  /** Stands between the head and the rows. */
  children?: ReactNode;
}

/** A `form` page that ends in any number of rows: only those in sight are drawn. */
export function ListPage<Item>({ data, keyExtractor, renderItem, children, ...headProps }: ListProps<Item>) {
  const margins = useMargins('form');
  return (
    <FlatList
      data={data}
      keyExtractor={keyExtractor}
      renderItem={renderItem}
      renderScrollComponent={scrollComponent}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      bounces={false}
      style={s.ground}
      contentContainerStyle={margins}
      ListHeaderComponent={
        <>
          <ScreenHead {...headProps} />
          {children}
        </>
      }
      ListHeaderComponentStyle={s.overRows}
    />
  );
}

const scrollComponent = (props: ScrollViewProps) => <KeyboardAwareScrollView bottomOffset={24} {...props} />;

const s = themed(() => ({
  ground: { backgroundColor: tokens.color.bg },
  fill: { flex: 1 },
  loader: { alignSelf: 'center', marginTop: 80 },
  overRows: { zIndex: 1 },
}));
